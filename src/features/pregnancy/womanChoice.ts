// Choosing the registered woman whom a visit or a delivery belongs to.
import { t, text } from '@/base/texts';
import type { Id } from '@/base/values';
import { sameId, type PickItem } from '@/components/pickers/items';
import { toastIfSameDigits } from '@/forms/commonFields';
import type { Field, Situation } from '@/forms/declaration';
import { isPhoneKey } from '@/records/needs';
import type { Listed } from '@/records/rows';
import { useHeldRecords } from '@/records/useRecords';

import { eligibleCouple, withHusband, type Couple } from '../couples/couple';

import { anc, hasAborted, type AncVisit } from './anc';
import { delivery, type Delivery } from './delivery';
import { dueDateShown, following, herAadhaar } from './fields';
import { pregnantWoman, type OfWoman, type PregnantWoman } from './pregnantWoman';

/** What the phone holds of the worker's pregnancies, sent or not. */
export interface Pregnancies {
  women: readonly Listed<PregnantWoman>[];
  visits: readonly AncVisit[];
  deliveries: readonly Pick<Delivery, 'pwId'>[];
  /** The couples of women whose registration does not name the husband. */
  couples: readonly Listed<Couple>[];
}

const none: readonly never[] = [];
const noPregnancies: Pregnancies = { women: none, visits: none, deliveries: none, couples: none };

export function usePregnancies(): Pregnancies {
  const women = useHeldRecords(pregnantWoman);
  const visits = useHeldRecords(anc);
  const deliveries = useHeldRecords<Delivery>(delivery);
  const ids = (women ?? none).filter(({ husbandName }) => !husbandName).map(({ ecId }) => Number(ecId));
  const couples = useHeldRecords(eligibleCouple, { id: ids }) ?? none;
  // No woman is offered before the visits are read: her new visit would get a wrong number.
  return women && visits && deliveries ? { women, visits, deliveries, couples } : noPregnancies;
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

/** The same woman may have been registered more than once: the number and her delivery tell which this is. */
function labelOf(id: Id, woman: Partial<PregnantWoman>, { deliveries, couples }: Pregnancies) {
  const couple = couples.find(({ rowKey }) => sameId(rowKey, woman.ecId));
  return [
    withHusband({ ...woman, husbandName: woman.husbandName || couple?.husbandName }),
    !isPhoneKey(id) && id,
    deliveries.some(({ pwId }) => sameId(pwId, id)) && t('Delivered'),
  ]
    .filter(Boolean)
    .join(' · ');
}

/**
 * The registered women, delivered or not, without those whose pregnancy has ended in an abortion. She whose record is
 * open is always among them.
 */
export function womenOf(at: At): PickItem[] {
  const { pwId, femaleName } = at.values;
  const items = at.given.women
    .filter(({ rowKey }) => sameId(rowKey, pwId) || !hasAborted(rowKey, at.given.visits))
    .map((woman) => ({ id: woman.rowKey, label: labelOf(woman.rowKey, woman, at.given), woman }));
  if (!pwId || chosenWoman(at)) return items;
  return [{ id: pwId, label: labelOf(pwId, { femaleName }, at.given) }, ...items];
}

/** The choice of the woman, and what is shown of her. `takes` gives what only this kind of record takes from her. */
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
    // A new visit begins with a due date that is not hers: it is shown once she is chosen.
    { ...dueDateShown, reads: (at) => (at.values.pwId ? dueDateShown.reads(at) : '') },
  ];
  return fields as unknown as Field<Values, Given>[];
};

export const sameDigits = toastIfSameDigits<OfWoman>(
  'encrAadharNo',
  (woman) => woman.aadharNo || woman.encrAadharNo,
);
