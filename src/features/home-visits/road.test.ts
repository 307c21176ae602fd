import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

const one = testPhone();
const worker = '61000001';

test('a Korvel Sathi asks for each child with her own code, and the rows are those of the worker', async () => {
  await one.signIn('51000001');
  const { road } = one.app;
  const { kind } = one;
  const requests = jest.spyOn(globalThis, 'fetch');
  for (const name of ['ChildList', 'ChildListDetail', 'HomeVisit'] as const)
    await road.refreshList(kind(name), worker);
  const codes = (method: string) =>
    new Set(
      requests.mock.calls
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
  await one.offline(() => one.app.downloads.getDataonbehalfOfKorvel(picked));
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

test('a first visit that her Korvel Sathi has entered and had approved meanwhile is replaced only when she says so', async () => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, discardRecord } = one.app.road;
  const [details, visit] = [one.kind('ChildListDetail'), one.kind('homeVisit')];
  for (const kind of [one.kind('ChildList'), details, visit]) await refreshList(kind);
  const { childId, hvDays } = (await listRecords(details)).find(({ childName }) => childName === 'Gudiya');
  const [{ id, visitDays }] = hvDays;
  const entered = (answer: boolean) => ({
    id,
    childId,
    visitDays,
    isHVMissed: false,
    homeVisitDetails: [{ quesId: 6, answer, remarks: null }],
  });
  const there = async () => (await one.onServer('homeVisit')).find((record) => record.id === id);
  const waits = async () => {
    const { left } = await one.upload();
    return left;
  };
  const enter = () => one.offline(() => saveRecord(visit, { ...entered(false), plannedStatusId: 1 }));
  expect(await enter()).toMatchObject({ state: 'kept' });

  const [sathi, block] = [one.desk(), one.desk()];
  const [ofSathi, ofBlock] = [{ userCode: '51000001' }, { userCode: '41000001' }];
  await sathi.signIn(ofSathi.userCode);
  await block.signIn(ofBlock.userCode);
  const body = { ...entered(true), workForUserCode: worker, isWorkForOther: true };
  expect(await sathi.call('user.saveHomeVisit', { query: ofSathi, body })).toMatchObject({ status: 'OK' });
  const approval = { id, modeId: 34, aprStatusId: 14, aprRemarks: 'Approved' };
  await sathi.call('user.sendFormApproval', { query: ofSathi, body: approval });
  await block.call('user.sendFormApproval', { query: ofBlock, body: approval });
  const approved = await there();
  expect(approved).toMatchObject({ approvedLevelId: 8, homeVisitDetails: [{ answer: 'true' }] });

  const question = [expect.stringContaining('Somebody has entered this visit meanwhile')];
  expect(await waits()).toEqual(question);
  expect(await waits()).toEqual(question);
  expect(await there()).toEqual(approved);

  const [hers] = await listRecords(visit, { sync_status: 0 });
  expect(await discardRecord(visit, hers.rowKey, worker)).toBe(true);
  expect(await listRecords(visit, { childId })).toMatchObject([{ id, approvedLevelId: 8 }]);

  await enter();
  expect(await waits()).toEqual(question);
  const [again] = await listRecords(visit, { sync_status: 0 });
  await one.app.attempts.sendAgain(visit, again.rowKey, worker);
  expect(await waits()).toEqual([]);
  expect(await there()).toMatchObject({ approvedLevelId: 1, homeVisitDetails: [{ answer: 'false' }] });
  expect(await listRecords(visit, { childId })).toMatchObject([{ id, sync_status: 1 }]);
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

test('a first visit that somebody enters while her form is open is replaced only when she says so', async () => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord } = one.app.road;
  const [details, visit] = [one.kind('ChildListDetail'), one.kind('homeVisit')];
  for (const kind of [one.kind('ChildList'), details, visit]) await refreshList(kind);
  const { childId, hvDays } = (await listRecords(details)).find(({ childName }) => childName === 'Gudiya');
  const [{ id, visitDays }] = hvDays;
  const answer = (given: boolean) => [{ quesId: 6, answer: given, remarks: null }];
  const entered = { id, childId, visitDays, isHVMissed: false, homeVisitDetails: answer(true) };
  const there = async () => (await one.onServer('homeVisit')).find((record) => record.id === id);

  const sathi = one.desk();
  const query = { userCode: '51000001' };
  await sathi.signIn(query.userCode);
  const body = { ...entered, workForUserCode: worker, isWorkForOther: true };
  expect(await sathi.call('user.saveHomeVisit', { query, body })).toMatchObject({ status: 'OK' });

  const hers = { ...entered, homeVisitDetails: answer(false), plannedStatusId: 1 };
  expect(await saveRecord(visit, hers)).toMatchObject({
    state: 'kept',
    message: expect.stringContaining('Somebody has entered this visit meanwhile'),
  });
  // She leaves the question open. What the server tells changes meanwhile, and is as before again.
  const rows = await one.onServer('homeVisit');
  for (const ksAprRemarks of ['Seen', undefined]) {
    const now = rows.map((record) =>
      record.id === id && ksAprRemarks ? { ...record, ksAprRemarks } : record,
    );
    await one.desk().demo('records', { kind: 'homeVisit', rows: now });
    expect((await one.upload()).left).toEqual([expect.stringContaining('takes the place of the other one')]);
  }
  expect(await there()).toMatchObject({ homeVisitDetails: [{ answer: 'true' }] });
  const [waiting] = await listRecords(visit, { sync_status: 0 });
  await one.app.attempts.sendAgain(visit, waiting.rowKey, worker);
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await there()).toMatchObject({ homeVisitDetails: [{ answer: 'false' }] });
});

test('a visit without a number that somebody else has entered meanwhile takes the place of that, if she wants', async () => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord } = one.app.road;
  const [details, visit] = [one.kind('ChildListDetail'), one.kind('homeVisit')];
  for (const kind of [one.kind('ChildList'), details, visit]) await refreshList(kind);
  const { childId } = (await listRecords(details)).find(({ childName }) => childName === 'Gudiya');
  const entered = { childId, visitDays: 28, homeVisitDetails: [{ quesId: 6, answer: true, remarks: null }] };
  await one.offline(() => saveRecord(visit, entered));
  const sathi = one.desk();
  const query = { userCode: '51000001' };
  await sathi.signIn(query.userCode);
  const body = { ...entered, workForUserCode: worker, isWorkForOther: true };
  expect(await sathi.call('user.saveHomeVisit', { query, body })).toMatchObject({ status: 'OK' });
  expect((await one.upload()).left).toEqual([expect.stringContaining('takes the place of the other one')]);
});
