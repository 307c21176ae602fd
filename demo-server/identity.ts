import { randomBytes } from 'node:crypto';

import { fnDecryptLogin, fnEncryptionLogin } from '@/base/cipher';

import { done, Refusal, Reply, type Answer } from './calls';
import { portrait } from './picture';
import { state } from './places';
import type { Fields } from './store';
import { oneTimePassword } from './users';

/** The ration card and the Aadhaar numbers with which the identity services can be tried. */
export const rationCard = '223011904567';
const members = [
  ['700099990011', 'मुखिया', 'Ramesh Markam', 'रमेश मरकाम', 'M', 1978],
  ['700099990022', 'पत्नी', 'Kamla Markam', 'कमला मरकाम', 'F', 1982],
  ['700099990033', 'पुत्र', 'Deepak Markam', 'दीपक मरकाम', 'M', 2006],
  ['700099990044', 'पुत्री', 'Pooja Markam', 'पूजा मरकाम', 'F', 2010],
] as const;
export const aadhaarNumber = members[0][0];

const family = members.map(
  ([, relation_name, member_name_eng, member_name_regional, gender, year], index) => ({
    relation_name,
    member_name_eng,
    member_name_regional,
    gender,
    year_of_birth: String(year),
    father_name_eng: index < 2 ? 'Budhram' : 'Ramesh Markam',
    father_name_regional: index < 2 ? 'बुधराम' : 'रमेश मरकाम',
    mother_name_eng: index < 2 ? 'Sonbai' : 'Kamla Markam',
    mother_name_regional: index < 2 ? 'सोनबाई' : 'कमला मरकाम',
    mobile_number: `987650001${index}`,
    miscMemberDetails: { memberType: 'A', mfield1: null, mfield2: null },
  }),
);
const place = { pincode: '497001', rural_urban: 'R', state_lgd_code: String(state.stateId) };

/** A service of its own, which knows no session: whoever comes with a token is refused. */
export function encryptAadhaar(number: string, token?: string): Reply {
  if (token) return new Reply('Unknown scheme', 400);
  if (!/^\d{12}$/.test(number)) return new Reply('An Aadhaar number has 12 digits', 400);
  return new Reply(`${fnEncryptionLogin(number)}\n`);
}

/** Ration card, Aadhaar and health id: each for one invented family. */
export function identityAnswers(): Record<string, Answer> {
  const transactions = new Map<string, string>();

  return {
    // The ration-card service's own layout, handed on as it is.
    fetchRationCardDetails({ body }) {
      const id_number = String(body.idNumber ?? '');
      if (id_number !== rationCard) {
        return new Reply({
          header: { error_code: '2', error_msg: 'राशन कार्ड नहीं मिला', id_number },
          details: [],
        });
      }
      const card = {
        family_id: 'F4567',
        family_guid: 'a3f1-4567',
        subdistrict_lgd_code: '3312',
        field1: null,
      };
      const details = [
        { ...card, ...place, village_town_lgd_code: '431207', field2: null, remarks: null, family },
      ];
      return new Reply({ header: { error_code: '200', error_msg: 'Success', id_number }, details });
    },

    fetchOTPByAadharId({ body }) {
      const uid = String(body.beneficiaryId ?? '');
      const consent = body.hasUserConsent;
      if (!consent || consent === 'false' || consent === 'N') {
        throw new Refusal('The consent is missing.', 'सहमति ज़रूरी है।');
      }
      if (!members.some(([one]) => one === uid)) {
        const message = 'No mobile number is registered for this Aadhaar number.';
        throw new Refusal(message, 'इस आधार नंबर पर कोई मोबाइल नंबर नहीं है।', null, 'NOT_FOUND');
      }
      const txn = randomBytes(8).toString('hex');
      transactions.set(txn, uid);
      return done('The OTP was sent.', 'ओटीपी भेज दिया गया।', { OtpRes: { ret: 'y', txn } });
    },

    getEkycData({ body }) {
      const uid = transactions.get(String(body.txnId));
      const member = members.find(([one]) => one === uid && one === String(body.beneficiaryId));
      if (!member || String(body.mobileOtp) !== oneTimePassword) throw new Refusal('Failed', 'ओटीपी गलत है');
      transactions.delete(String(body.txnId));
      const [, , name, , gender, year] = member;
      const UidData: Fields = {
        uid,
        Poi: { name, dob: `05-11-${year}`, gender },
        Poa: { pc: place.pincode, vtc: 'Amarpur' },
        Pht: portrait(year).toString('base64'),
      };
      return done('e-KYC completed.', 'ई-केवाईसी पूरा हुआ।', { KycRes: { UidData } });
    },

    saveAadharDetails({ store, body, user }) {
      store.put('aadhaarDetails', { ...body, id: 0, userCode: user.userCode });
      return done('Aadhaar details saved.', 'आधार की जानकारी सेव हो गई।');
    },
    savePDSDetails({ store, body, user }) {
      // The phone sends every member with the same id, which is not that of a record.
      store.put('rationDetails', { ...body, id: 0, userCode: user.userCode });
      return done('Ration card details saved.', 'राशन कार्ड की जानकारी सेव हो गई।');
    },

    sendDecryptedAadharCode({ body }) {
      const decodedData = fnDecryptLogin(String(body.encodedData ?? ''));
      if (!decodedData) throw new Refusal('This is no encrypted number.', 'यह सुरक्षित किया हुआ नंबर नहीं है।');
      return new Reply({ status: 'OK', message: 'Success', decodedData });
    },

    getVerifyAbha({ store, body }) {
      const member = store.all('family').find((one) => one.abhaNumber && one.abhaNumber === body.abhaNumber);
      if (!member) return done('ABHA verified.', 'आभा नंबर सही है।', { familyMbrId: null });
      const { familyMbrId } = member;
      return done('This ABHA number is already registered.', 'यह आभा नंबर पहले से दर्ज है।', { familyMbrId });
    },
    createNewAbha({ origin, saveFile }) {
      const page = '<!doctype html><meta charset="utf-8"><h1>ABHA</h1><p>यहाँ आभा नंबर बनता है।</p>';
      return { serviceURL: origin + saveFile(Buffer.from(page), 'html') };
    },
  };
}
