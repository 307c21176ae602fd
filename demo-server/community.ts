import { Refusal, Reply, type Answer, type Call } from './calls';
import { kinds, show } from './kinds';
import { cbacGroup, cbacPart } from './questions';
import { recordsOf } from './records';
import { findUser, maySee, userOf, workersOf } from './rights';
import type { Fields, Row, Value } from './store';

const years = (dob: Value) =>
  dob ? Math.floor((Date.now() - new Date(String(dob)).getTime()) / 31_557_600_000) : null;

/** A family member with the results of her latest survey. */
function member(call: Call, one: Row): Fields {
  const { store } = call;
  const family = store.all('family').find((row) => String(row.familyMbrId) === String(one.familyId));
  const survey = store.all('homeSurvey').findLast((row) => Number(row.memberId) === one.id);
  const disease = survey
    ? (kinds.homeSurvey?.show?.(survey, store).homeSurveyDiseaseList as Fields[])[0]
    : undefined;
  return {
    ...show('familyMember', one, call),
    memberId: one.id,
    beneficiaryName: one.name,
    familyHeadName: family?.name,
    age: years(one.dob),
    totalMbrCounts: family?.totalMbrCounts,
    homeSurveyId: survey?.id ?? null,
    surveyDate: survey?.surveyDate ?? null,
    isCured: disease?.isCured ?? null,
    diseaseName: disease?.diseaseName ?? null,
    diseaseNameHn: disease?.diseaseNameHn ?? null,
    visitDate: survey?.surveyDate ?? null,
    genderId: one.genderId,
  };
}

const membersOf = (call: Call, family: Value): Fields[] =>
  call.store
    .all('familyMember')
    .filter((one) => String(one.familyId) === String(family) && isVisible(call, one))
    .map((one) => member(call, one));

const isVisible = (call: Call, record: Row) => {
  const owner = findUser(call.store, record.userCode);
  return owner !== undefined && maySee(call.user, owner);
};

const families = (call: Call): Fields[] => {
  const user = userOf(call, call.query.userCode);
  return workersOf(call.store, user)
    .flatMap((worker) => recordsOf(call.store, 'family', worker))
    .map((family) => ({ ...show('family', family, call), familyId: family.familyMbrId }));
};

const events = (): Fields[] => {
  const date = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10);
  const eventURL = 'https://example.org/events';
  return [
    {
      id: 1,
      eventTitle: 'Nutrition month',
      eventDetails: 'पोषण माह: हर गाँव में वज़न मेला',
      eventDate: date(5),
      eventURL,
    },
    {
      id: 2,
      eventTitle: 'Immunisation week',
      eventDetails: 'टीकाकरण सप्ताह: ड्यू लिस्ट तैयार रखें',
      eventDate: date(12),
      eventURL,
    },
    {
      id: 3,
      eventTitle: 'Cluster meeting',
      eventDetails: 'क्लस्टर बैठक: डायरी साथ लाएँ',
      eventDate: date(20),
      eventURL,
    },
  ];
};

/** Families and their members, surveys, checklists, grievances, events. */
export const communityAnswers: Record<string, Answer> = {
  getFamilyMembersById: (call) => membersOf(call, call.id),
  getMemberDetailsById: (call) => {
    const one = call.store.get('familyMember', call.id);
    return one && isVisible(call, one) ? [member(call, one)] : [];
  },
  getHomeSurveyByMemberId: (call) =>
    call.store
      .all('homeSurvey')
      .filter((survey) => Number(survey.memberId) === Number(call.id) && isVisible(call, survey))
      .map((survey) => show('homeSurvey', survey, call)),

  getCbacFamilyListById: families,
  getCbacFamilyDetailsList: families,
  getCbacHeadMemberList: (call) => membersOf(call, call.id),
  getCbacAllQuestionList: ({ id }) => cbacPart(Number(id)),
  getCbacGroupQuestnsubQuests: ({ id }) => cbacGroup(Number(id)),
  getFollowUpByCBACId: (call) => {
    const record = call.store.get('cbac', call.id);
    const latest = call.store.all('cbac').findLast((one) => record && one.cbacNo === record.cbacNo);
    return latest && isVisible(call, latest) ? show('cbac', latest, call) : {};
  },

  getPLABacklogFlag: (call) => ({ isBackLog: backlog(call).length > 0 }),
  getBacklogPlaListById: (call) => backlog(call),

  postForwardToState({ store, body, user }) {
    const grievance = store.get('grievance', body.id);
    const owner = grievance && findUser(store, grievance.userCode);
    if (!grievance || !owner || !maySee(user, owner)) {
      throw new Refusal('This grievance is not on the server.', 'यह शिकायत सर्वर पर नहीं है।');
    }
    store.put('grievance', { ...grievance, grvnResLevelId: 4, isTransferred: true });
    return new Reply({ status: 'OK', message: 'Forwarded to the state', messageHn: 'राज्य को भेज दी गई' });
  },

  getNewEventListByUsercode: events,
  saveEventClickCount({ store, body, user }) {
    store.put('eventClicks', { eventId: body.eventId, userId: user.id });
    return null;
  },
  sendDeviceInfoData({ store, body, user }) {
    store.put('devices', { ...body, id: user.id });
    return null;
  },
};

/** Participatory meetings of the last months that were never entered. */
function backlog(call: Call): Fields[] {
  const held = recordsOf(call.store, 'pla', userOf(call, call.query.userCode));
  return held.filter((meeting) => meeting.isBackLog === true).map((meeting) => show('pla', meeting, call));
}
