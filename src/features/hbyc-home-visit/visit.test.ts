import { check } from '@/forms/check';
import type { ListSituation } from '@/lists/declaration';
import { tapFor } from '@/lists/taps';
import { textsOf } from '@/lists/texts';
import { actFor, endActing } from '@/records/acting';
import { store } from '@/state';

import { visitCards } from './cards';
import { HbycHomeVisitFormInitialValues, homeVisit, type HomeVisit } from './visit';
import { visitForm } from './visitForm';

beforeEach(() => {
  store.dispatch({ type: 'DO_LOGIN', payload: { id: 9, userCode: 'K12', roleId: 5, villageId: 601 } });
  endActing();
});

const filled = {
  name: 'Ganga',
  tolaName: 'Naya Para',
  mobNo: '9876501234',
  encrAadharNo: '234567890124',
  religionId: 1,
  casteId: 2,
  fcounts: 1,
  totalMbrCounts: 1,
  familyRegistrationStatus: [{ familyStatusId: 7 }],
};

function checked(
  typed: object,
  { role = 6, urban = false, isForApproval = false, lacksStatuses = false } = {},
) {
  const given = { places: [], disabilities: [], isForApproval, lacksStatuses };
  const values = { ...HbycHomeVisitFormInitialValues(undefined, []), ...filled, ...typed };
  return check(visitForm, { mode: 'new', role, urban, given }, values);
}

function said(typed: object, who?: object) {
  const { complaint, messages } = checked(typed, who);
  return complaint?.texts ?? Object.values(messages);
}

test.each<[object, object, string[]]>([
  [{}, {}, []],
  [{ name: '', tolaName: '' }, {}, ['Please Enter Head Member in The Family']],
  [{}, { urban: true }, ['Please Select Ward']],
  [{ encrAadharNo: '2345678901245' }, {}, ['Aadhar Number Must be 12 Digits']],
  [{ tolaName: 'Para 2' }, {}, ['Please enter without special characters']],
  [
    { childs0to9: 3, fchild: 2 },
    {},
    [
      'Please Enter Male Child Count',
      'Please Enter Transgender Child Count',
      'Total count of child is not equal to sum of Male,Female and Transgender Child',
    ],
  ],
  [{ familyRegistrationStatus: [], tolaName: '' }, {}, ['Please Select Family Status']],
  [{ familyRegistrationStatus: [] }, { lacksStatuses: true }, []],
  [{}, { role: 12 }, ['Please Enter Uploading instead of Korvel']],
  [{}, { role: 5, isForApproval: true }, []],
])('%j for %j: %j', (typed, who, texts) => expect(said(typed, who)).toEqual(texts));

test('the number that she has not touched is asked for under its field', () => {
  expect(checked({ mobNo: 0 }).messages).toEqual({ mobNo: 'Please Enter MobileNumber' });
});

test("a new household is numbered as the worker's, and an unanswered measure is missing, not 0", () => {
  actFor({ userCode: 'W7' } as never);
  const values = { ...HbycHomeVisitFormInitialValues(undefined, []), mcpWeight: 9 };
  expect(homeVisit.body?.(values)).toMatchObject({
    id: 0,
    familyIdLocal: 'W700001',
    statusId: 13,
    year: new Date().getFullYear(),
    mcpWeight: 9,
    mcpHeight: null,
    fcounts: 0,
    totalMbrCounts: 0,
  });
});

test('a household opened for approval keeps what it has, and is saved as approved', () => {
  const opened = {
    id: 5,
    monthId: 12,
    year: 2024,
    abhaNumber: '91',
    mcpHeight: 70,
    isPmsma: false,
  } as HomeVisit;
  expect(HbycHomeVisitFormInitialValues(opened, [], true)).toMatchObject({
    ...opened,
    statusId: 14,
    workingReasonOnbehalfOthers: 'due to approval flow no reason',
  });
});

test('a card masks the Aadhaar number, and opens its household for the next visit at any level', () => {
  const at = { role: 5, statusText: () => '', levelText: () => '' } as unknown as ListSituation;
  const family = { encrAadharNo: '234567890124', approvedLevelId: 3 } as HomeVisit;
  expect(textsOf(visitCards.columns, at)(family)).toContain('*0124');
  const asks = [1, 2, 8, 9, 16].map((approvedLevelId) => {
    const { ask, open } = tapFor(visitCards.taps, { ...family, approvedLevelId }, at) ?? {};
    return [!!ask, open];
  });
  expect(asks).toEqual([false, true, true, false, true].map((isAsked) => [isAsked, 'edit']));
});

test('a second visit leaves the question about a vulnerable tribal group as it was', () => {
  const opened = (pvgts: HomeVisit['pvgts']) =>
    HbycHomeVisitFormInitialValues({ ...filled, id: 4, casteId: 1, pvgts } as unknown as HomeVisit, []).pvgts;
  expect([opened(''), opened(null), opened(true), opened(false)]).toEqual(['', null, true, false]);
});
