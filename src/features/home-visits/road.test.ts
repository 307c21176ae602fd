import { testPhone } from '../../../scripts/test-phone';

jest.mock('@/base/log');

const one = testPhone();
const worker = '61000001';

test('a Korvel Sathi asks for each child with her own code, and the rows are those of the worker', async () => {
  await one.signIn('51000001');
  const { road } = one.app;
  const { kind } = one;
  const asked = jest.spyOn(globalThis, 'fetch');
  for (const name of ['ChildList', 'ChildListDetail', 'HomeVisit'] as const)
    await road.refreshList(kind(name), worker);
  const codes = (method: string) =>
    new Set(
      asked.mock.calls
        .map(([url]) => String(url))
        .filter((url) => url.includes(method))
        .map((url) => new URL(url).searchParams.get('userCode')),
    );
  expect(codes('getChildDetailById')).toEqual(new Set(['51000001']));
  expect(codes('getHomeVisitListByChildId')).toEqual(new Set(['51000001']));
  expect(codes('getHomeVisitListById').size).toBe(0);

  road.actFor({ userCode: worker });
  const visits = await road.listRecords(kind('homeVisit'));
  const { childId } = visits[0];
  await one.goesWrong('getHomeVisitListByChildId', 'reply', { body: { status: 'OK', data: [] } });
  await road.refreshList(kind('homeVisit'), worker, childId);
  const others = visits.filter((visit) => visit.childId !== childId);
  expect(others.length).toBeGreaterThan(0);
  expect(await road.listRecords(kind('homeVisit'))).toEqual(others);
});

test('a block supervisor who picks a worker without network has her children with their schedules and visits, and no others', async () => {
  await one.signIn('41000001');
  const { refreshList, listRecords, actFor } = one.app.road;
  const kinds = [one.kind('ChildList'), one.kind('ChildListDetail'), one.kind('homeVisit')];
  for (const kind of kinds) await refreshList(kind);
  const [children, details, visits] = await Promise.all(kinds.map((kind) => listRecords(kind)));
  const { korvelId } = children!.find(({ childName }) => childName === 'Kanha');
  const hers = (record: { korvelId?: number; userCode?: string }) =>
    record.korvelId === korvelId || record.userCode === worker;
  expect(children!.every(hers)).toBe(false);

  const picked = { userCode: worker, id: korvelId };
  actFor(picked);
  await one.offline(() => one.app.records.getDataonbehalfOfKorvel(picked));
  expect(await Promise.all(kinds.map((kind) => listRecords(kind)))).toEqual(
    [children, details, visits].map((all) => all!.filter(hers)),
  );
});

test.each([
  ['a first visit', 'Gudiya'],
  ['a later one', 'Kanha'],
])('%s waits without network, and is on the server once although its reply is lost', async (_, childName) => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord } = one.app.road;
  const [details, visit] = [one.kind('ChildListDetail'), one.kind('homeVisit')];
  for (const kind of [one.kind('ChildList'), details, visit]) await refreshList(kind);
  const { childId, hvDays } = (await listRecords(details)).find((child) => child.childName === childName);
  const { id, visitDays, visitNo } = hvDays.find(({ isVisitDone }: { isVisitDone: boolean }) => !isVisitDone);
  const homeVisitDetails = [{ quesId: 6, answer: false, remarks: null }];
  const values = {
    id: visitNo === 1 ? id : 0,
    childId,
    childName,
    visitDays,
    homeVisitDetails,
    plannedStatusId: 1,
  };
  expect(await one.offline(() => saveRecord(visit, values))).toMatchObject({ state: 'kept' });

  await one.goesWrong('saveHomeVisit', 'drop');
  expect(await one.upload()).toMatchObject({ sent: 0 });
  one.later();
  expect(await one.upload()).toMatchObject({ left: [] });
  const isIt = (record: Record<string, unknown>) =>
    record.childId === childId && record.visitDays === visitDays;
  const sent = (await one.onServer('homeVisit')).filter(isIt);
  expect(sent).toMatchObject([{ isPlanned: false }]);
  expect(sent[0]).not.toHaveProperty('plannedStatusId');
  expect((await listRecords(visit)).filter(isIt)).toMatchObject([{ id: sent[0]?.id, sync_status: 1 }]);
});

test('a first visit is sent although the server refuses the list of a child without visits', async () => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord } = one.app.road;
  const [details, visit] = [one.kind('ChildListDetail'), one.kind('homeVisit')];
  for (const kind of [one.kind('ChildList'), details]) await refreshList(kind);
  const { childId, hvDays } = (await listRecords(details)).find(({ childName }) => childName === 'Gudiya');
  const [{ id, visitDays }] = hvDays;
  const homeVisitDetails = [{ quesId: 6, answer: false, remarks: null }];
  await one.offline(() => saveRecord(visit, { id, childId, visitDays, homeVisitDetails }));
  await one.goesWrong('getHomeVisitListByChildId', 'refuse', { times: 99 });
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
});
