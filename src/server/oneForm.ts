// What servers write in several ways gets one form here, as the reply comes in.

// The server may send null for an empty list inside a record: a default stands in only for a list that is missing.
const otherLists = new Set([
  'batchNumbers',
  'cadreRoleIds',
  'completedAssessments',
  'ecChildBirthDetail',
  'ecChildBirthDetailModel',
  'fileDetails',
  'homeVisitDetails',
  'hvDays',
  'incentiveDetails',
  'incentiveModel',
  'mtcFollowup',
  'nddDetails',
  'pendingAssessments',
  'subGrpModel',
  'trngQuesOptn',
]);

/**
 * The follow-ups of an illness. Here null says something: the first follow-up then begins with the care that the survey
 * tells, as a visit to a hospital. With an empty list it begins blank.
 */
const MAY_LACK = 'homeSurveyFollowUpList';

const isList = (name: string) => (name.endsWith('List') && name !== MAY_LACK) || otherLists.has(name);

/** Some servers write big numbers as texts. But an id is compared with those that other records name. */
const number = /^\d{1,15}$/;

/** Makes each `id` a number, and each list that is null an empty one. The reply itself is changed: some are long. */
export function inOneForm<Reply>(reply: Reply): Reply {
  if (Array.isArray(reply)) reply.forEach(inOneForm);
  else if (typeof reply === 'object' && reply !== null) {
    const fields = reply as Record<string, unknown>;
    for (const name in fields) {
      const value = fields[name];
      if (name === 'id' && typeof value === 'string' && number.test(value)) fields[name] = Number(value);
      else if (value !== null) inOneForm(value);
      else if (isList(name)) fields[name] = [];
    }
  }
  return reply;
}
