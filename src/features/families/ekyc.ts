// Who the members of a household are, by ration card and Aadhaar number. All of it goes to the server at
// once: none of it is stored, logged, or handed on in the parameters of a screen.
import { toDate } from '@/base/dates';
import { t, text } from '@/base/texts';
import { genderNames } from '@/forms/options';
import { ofUser } from '@/records/acting';
import { notEncrypted, refused, type Outcome } from '@/records/request';
import { encryptAadhaar, isAadhaarNumber } from '@/server/aadhaar';
import {
  api,
  dataOf,
  fieldsOf,
  isOk,
  isTurnedDown,
  isUnanswered,
  messageOf,
  outcomeOf,
  withWords,
  type ApiReply,
} from '@/server/api';
import { uploadForm } from '@/server/uploadForm';

export { getGander } from './spareEkyc';

type Value = string | number | null | undefined;

/** A member of a family as the ration-card service knows her, with what it says of the whole family. */
export type Member = Readonly<Record<string, unknown>> & {
  readonly [
    Field in
      | `${'member' | 'father' | 'mother' | 'head_of_family'}_name_${'eng' | 'regional'}`
      | 'relation_name'
      | 'year_of_birth'
      | 'gender'
      | 'mobile_number'
  ]?: string | null;
};

export interface RationCard {
  rationCardID: string;
  family_id: Value;
  family: readonly Member[];
}

const ofFamily = [
  'family_guid',
  'family_id',
  'field1',
  'field2',
  'pincode',
  'remarks',
  'rural_urban',
  'state_lgd_code',
  'subdistrict_lgd_code',
  'village_town_lgd_code',
];
const HEAD = 'मुखिया';

interface CardReply {
  header?: { error_code?: string; error_msg?: string; id_number?: string };
  details?: readonly ({ family?: readonly Member[]; family_id?: Value } & Record<string, unknown>)[];
}

/** The family on a ration card, or why there is none to show. */
export function readCard(reply: ApiReply): RationCard | string {
  const { header, details } = fieldsOf(reply) as CardReply;
  const isFound = String(header?.error_code) === '200';
  const card = isFound ? details?.[0] : undefined;
  if (!card?.family) return (!isFound && header?.error_msg) || messageOf(reply);

  const common = Object.fromEntries(ofFamily.map((field) => [field, card[field]]));
  const head = card.family.findLast(({ relation_name }) => relation_name === HEAD);
  const { member_name_eng, member_name_regional } = head ?? {};
  const headed = member_name_eng &&
    member_name_regional && {
      head_of_family_name_eng: member_name_eng,
      head_of_family_name_regional: member_name_regional,
    };
  return {
    rationCardID: String(header?.id_number ?? ''),
    family_id: card.family_id,
    family: card.family.map((member) => ({ ...member, ...common, ...headed })),
  };
}

export const getRationcardByID = async (idNumber: string): Promise<RationCard | string> =>
  readCard(await api.user.fetchRationCardDetails({ idNumber }));

/** Has a one-time password sent to the mobile that belongs to an Aadhaar number. */
export async function callOtpValidation(beneficiaryId: string) {
  const reply = await api.user.fetchOTPByAadharId({ beneficiaryId, hasUserConsent: true });
  const { ret, txn } = dataOf<{ OtpRes?: { ret?: string; txn?: string } }>(reply)?.OtpRes ?? {};
  const said = isOk(reply) ? ret?.toLowerCase() : undefined;
  const words = said === 'y' ? messageOf(withWords(reply, t('The OTP was sent.'))) : messageOf(reply);
  return {
    // A password that was sent all the same belongs to a transaction whose number has not come.
    message: isUnanswered(reply) ? t(cannotBeUsed) : words,
    isAnswered: said === 'y' || said === 'n',
    txnId: said === 'y' ? txn : undefined,
  };
}

const cannotBeUsed = text(
  'The server did not answer. If an OTP arrives now, it cannot be used here. Please ask for a new one.',
);

/** What the Aadhaar authority says of a person. */
export interface Person {
  uid?: string | null;
  Poi?: { name?: string | null; dob?: string | null; gender?: string | null } | null;
  Poa?: { pc?: string | null } | null;
  /** Her photo, a JPEG in Base64. */
  Pht?: string | null;
}

/** The person whose password was right, for the screen that sends her record. */
let verified: Person | undefined;
export const verifiedPerson = () => verified;
export const forgetPerson = () => {
  verified = undefined;
};

interface EkycRequest {
  beneficiaryId: string;
  mobileOtp: string;
  txnId: string;
}

/** The transaction whose password the authority may have taken: its answer was lost. */
let unansweredTxn: string | undefined;

/** Completes the e-KYC with the password that the person was sent. */
export async function callEkyc(request: EkycRequest) {
  const reply = await api.user.getEkycData({ ...request, hasUserConsent: true });
  const isDone = isOk(reply);
  if (isDone) {
    const person = dataOf<{ KycRes?: { UidData?: Person } }>(reply)?.KycRes?.UidData;
    // The authority may leave out or cover the number that it has just checked.
    const uid = isAadhaarNumber(person?.uid) ? person?.uid : request.beneficiaryId;
    verified = { ...person, uid };
  }
  const isWrong = isTurnedDown(reply);
  const wasLost = unansweredTxn === request.txnId;
  if (isUnanswered(reply)) unansweredTxn = request.txnId;
  const message = isUnanswered(reply)
    ? t('The server did not answer. Try the same OTP once more. If it is refused, ask for a new one.')
    : isWrong && wasLost
      ? t('The answer to this OTP was lost, and it works only once. Please ask for a new one.')
      : outcomeOf(reply) + (isWrong ? t('.Invalid OTP') : '');
  return { message, isDone, isWrong };
}

/** Sends a member's photo. Gives what to tell the user. */
export async function uploadImageToServer(
  uri: string,
  mimeType: string,
  aadharNo: string,
): Promise<{ message: string; isSent: boolean }> {
  const kind = { modeId: 34, serviceTypeId: 16, fileTypeId: 2, aadharNo };
  const form = await uploadForm(kind, { uri, type: mimeType }, 'ekyc');
  const reply = await api.user.saveEkycProfilePic(ofUser(), form);
  const isSent = isOk(reply);
  return { message: isSent ? t('Photo Uploaded Successfully') : messageOf(reply), isSent };
}

/** 1 male, 2 female, 3 transgender, 0 unknown: by the letter that both services use. */
export const genderCode = (letter: unknown): number =>
  ({ m: 1, f: 2, t: 3 })[String(letter ?? '').toLowerCase()] ?? 0;

const genders = ['', ...genderNames];
export const genderName = (letter: unknown): string => t(genders[genderCode(letter)] ?? '');

const orNull = (value: unknown) => value || null;
const none = (...fields: readonly string[]) => Object.fromEntries(fields.map((field) => [field, null]));

/** The body of `user.saveAadharDetails`, its number still in the clear. */
export function aadhaarDetails({ Poi, Poa }: Person) {
  const name = orNull(Poi?.name);
  return {
    ...none('ahlTin', 'alternateMobileNumber', 'districtLgdCode', 'familyGuid', 'familyId'),
    ...none('familyMemGuidId', 'familyMemId', 'fatherNameEng', 'fatherNameRegional'),
    gender: genderCode(Poi?.gender),
    id: null,
    memberNameEng: name,
    memberNameRegional: name,
    ...none('memberType', 'mfield1', 'mfield2', 'mobileNumber', 'motherNameEng', 'motherNameRegional'),
    pinCode: orNull(Poa?.pc),
    ...none('relationName', 'ruralUrban', 'spouseNameEng', 'spouseNameRegional', 'stateLgdCode'),
    ...none('subdistrictLgdCode', 'verificationStatus', 'villageTownLgdCode'),
    // Of some people the authority knows the year alone.
    yearOfBirth: String(toDate(Poi?.dob)?.getFullYear() ?? '') || orNull(Poi?.dob),
  };
}

/** The body of `user.savePDSDetails`. */
export function rationDetails(member: Member, familyId: Value) {
  const more = (member.miscMemberDetails ?? {}) as Record<string, unknown>;
  return {
    ...none('ahlTin', 'districtLgdCode'),
    ekycDate: new Date().toISOString(),
    ...none('familyGuid'),
    familyId: orNull(familyId),
    ...none('familyMemGuidId', 'familyMemId'),
    fatherNameEng: orNull(member.father_name_eng),
    fatherNameRegional: orNull(member.father_name_regional),
    gender: genderCode(member.gender),
    // This id is the same for every member: the server gives the record its own.
    id: 2,
    memberNameEng: orNull(member.member_name_eng),
    memberNameRegional: orNull(member.member_name_regional),
    memberType: orNull(more.memberType),
    mfield1: orNull(more.mfield1),
    mfield2: orNull(more.mfield2),
    mobileNumber: orNull(member.mobile_number),
    motherNameEng: orNull(member.mother_name_eng),
    motherNameRegional: orNull(member.mother_name_regional),
    pinCode: orNull(member.pincode),
    relationName: null,
    ruralUrban: orNull(member.rural_urban),
    ...none('spouseNameEng', 'spouseNameRegional'),
    stateLgdCode: orNull(member.state_lgd_code),
    subdistrictLgdCode: orNull(member.subdistrict_lgd_code),
    ...none('txnId', 'updateCount'),
    villageTownLgdCode: orNull(member.village_town_lgd_code),
    yearOfBirth: orNull(member.year_of_birth),
  };
}

declare module '@/server/requests' {
  interface Bodies {
    saveAadharDetails: ReturnType<typeof aadhaarDetails> & { aadhaarEncrypt: string };
    savePDSDetails: ReturnType<typeof rationDetails>;
  }
}

/** The genders as they stand in the form: she may have corrected what the services say. */
export interface Genders {
  aadhaar: number;
  ration: number;
}

/** People whose details from the Aadhaar authority the server has taken: these do not go a second time. */
const accepted = new WeakSet<Person>();

/** Sends what both services say of a member: first the Aadhaar authority's, then the ration card's. */
export async function saveEkyc(
  person: Person,
  member: Member,
  familyId: Value,
  genders: Genders,
): Promise<Outcome> {
  const notTaken = (reply: ApiReply) => refused(isUnanswered(reply) ? t(maybeTaken) : messageOf(reply));
  const who = ofUser();
  if (!accepted.has(person)) {
    const aadhaarEncrypt = isAadhaarNumber(person.uid) && (await encryptAadhaar(person.uid!));
    if (!aadhaarEncrypt) return refused(t(notEncrypted));
    const aadhaar = await api.user.saveAadharDetails(who, {
      aadhaarEncrypt,
      ...aadhaarDetails(person),
      gender: genders.aadhaar,
    });
    if (!isOk(aadhaar)) return notTaken(aadhaar);
    accepted.add(person);
  }
  const ration = await api.user.savePDSDetails(who, {
    ...rationDetails(member, familyId),
    gender: genders.ration,
  });
  return isOk(ration) ? { state: 'sent', message: outcomeOf(ration) } : notTaken(ration);
}
const maybeTaken = text(
  'The server did not answer, and may have saved the details already. If you submit them again, they may be there twice.',
);
