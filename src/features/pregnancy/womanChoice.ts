// Choosing the registered woman whom a visit or a delivery belongs to.
import { text } from '@/base/texts';
import type { Id } from '@/base/values';
import { sameId, type PickItem } from '@/components/pickers/items';
import { toastIfSameDigits } from '@/forms/commonFields';
import type { Field, Situation } from '@/forms/declaration';
import { isPhoneKey } from '@/records/needs';
import type { Listed } from '@/records/rows';
import { useHeldRecords } from '@/records/useRecords';

import { anc, type AncVisit } from './anc';
import { dueDateShown, following, herAadhaar } from './fields';
import { pregnantWoman, type OfWoman, type PregnantWoman } from './pregnantWoman';

/** What the phone holds of the worker's pregnancies, sent or not. */
export interface Pregnancies {
  women: readonly Listed<PregnantWoman>[];
  visits: readonly AncVisit[];
}

const none: readonly never[] = [];

export function usePregnancies(): Pregnancies {
  const women = useHeldRecords(pregnantWoman);
  const visits = useHeldRecords(anc);
  // A woman who was chosen before her visits are read would get a wrong number.
  return women && visits ? { women, visits } : { women: none, visits: none };
}

interface OfPregnancy extends OfWoman {
  pwId: Id;
}
type At = Pick<Situation<OfPregnancy, Pregnancies>, 'values' | 'given'>;

interface WomanItem extends PickItem {
  woman: PregnantWoman;
}

export const chosenWoman = ({ values: { pwId }, given }: At) =>
  given.women.find(({ rowKey }) => sameId(rowKey, pwId));

/** Until the server has given her an id, her husband tells her from another of her name. */
const labelOf = (id: Id, { femaleName, husbandName }: Pick<PregnantWoman, 'femaleName' | 'husbandName'>) =>
  [femaleName, isPhoneKey(id) ? husbandName : id].filter(Boolean).join(' · ');

/** Every registered woman, delivered or not. She whose record is open is always among them. */
function womenOf(at: At): PickItem[] {
  const items = at.given.women.map((woman) => ({
    id: woman.rowKey,
    label: labelOf(woman.rowKey, woman),
    woman,
  }));
  const { pwId, femaleName } = at.values;
  return !pwId || chosenWoman(at) ? items : [{ id: pwId, label: labelOf(pwId, { femaleName }) }, ...items];
}

/** The choice of the woman and what it shows of her. `takes` is what this kind of record has of her beside that. */
export const womanFields = <Values extends OfPregnancy, Given extends Pregnancies>(
  required: string,
  takes: (woman: PregnantWoman) => Partial<Values>,
): Field<Values, Given>[] => {
  const fields: Field<OfPregnancy, Pregnancies>[] = [
    {
      kind: 'choice',
      name: 'pwId',
      label: text('Pregnant Woman'),
      items: womenOf,
      lock: ({ mode }) => mode !== 'new',
      required,
      fill(item) {
        const { woman } = item as Partial<WomanItem>;
        if (!woman) return {};
        const { regNo, ecId, familyMbrId, wardId = null, femaleName, eddDate, caseNo } = woman;
        return { regNo, ecId, familyMbrId, wardId, femaleName, eddDate, caseNo, ...takes(woman) };
      },
    },
    following<OfPregnancy, Pregnancies>((at) => {
      const woman = chosenWoman(at);
      if (!woman) return undefined;
      const { aadharNo = null, encrAadharNo } = woman;
      return { aadharNo, encrAadharNo: encrAadharNo || aadharNo };
    }),
    {
      kind: 'shown',
      name: 'familyMbrId',
      label: text('Family ID'),
      reads: ({ values: { familyMbrId } }) =>
        isPhoneKey(familyMbrId) ? text('Not sent yet') : String(familyMbrId ?? ''),
    },
    herAadhaar,
    dueDateShown,
  ];
  return fields as unknown as Field<Values, Given>[];
};

export const sameDigits = toastIfSameDigits<OfWoman>(
  'encrAadharNo',
  (woman) => woman.aadharNo || woman.encrAadharNo,
);
