import { text } from '@/base/texts';
import { RecordForm } from '@/forms/RecordForm';
import { firstWrong } from '@/forms/check';
import type { Field, FormDeclaration } from '@/forms/declaration';
import { yesOrNoOptions } from '@/forms/options';
import { approveRemark, RoleId } from '@/records/chain';
import { defineKind, insertedOrUpdated } from '@/records/kinds';
import { backToList, goHome, type ScreenProps } from '@/routes';

import { family, startOfFamily, type Family } from './family';
import { familyDiseasesMode, familyMode } from './modes';

const diseases = {
  anthrax: text('Anthrax'),
  bordetella: text('Bordetella'),
  covid: text('Covid'),
  dengue: text('Dengue'),
  diphtheria: text('Diphtheria'),
  fever: text('Fever'),
  flu: text('Flu'),
};
type Disease = keyof typeof diseases;
type Household = Family & Partial<Record<Disease, string>>;

/** The diseases in a family. They are saved in its record; only their approval has a mode of its own. */
export const checklist = defineKind<Household>({
  ...family,
  mode: familyDiseasesMode,
  keptMessage: insertedOrUpdated,
  body(values) {
    const { modeId, modeName } = familyMode;
    return { ...family.body?.(values), modeId, modeName };
  },
  decision: {
    remark: (approved, reason, role) =>
      approved ? approveRemark(role === RoleId.KORVEL_SATHI_RURAL ? role : RoleId.BAF) : reason,
    notice: () => null,
  },
});

const form: FormDeclaration<Household> = {
  name: 'diseases',
  fields: [
    { kind: 'shown', name: 'familyMbrId', label: text('Family ID') },
    { kind: 'shown', name: 'name', label: text('Head Member') },
    { kind: 'shown', name: 'mobNo', label: text('Mobile Number') },
    { kind: 'aadhaar', name: 'encrAadharNo', label: text('Aadhaar Number'), lock: () => true },
    {
      kind: 'text',
      name: 'tolaName',
      label: text('Tola Name'),
      show: ({ urban }) => !urban,
      required: text('Please Enter Tola'),
    },
    {
      kind: 'text',
      name: 'mohalla',
      label: text('Mohalla'),
      show: ({ urban }) => urban,
      required: text('Please Enter Mohalla'),
    },
    ...Object.entries(diseases).map(([name, label]): Field<Household, undefined> => ({
      kind: 'options',
      name: name as Disease,
      label,
      items: yesOrNoOptions,
    })),
  ],
  checks: [firstWrong],
};

/** Which diseases there are in a registered family. */
export const DiseasesScreen = ({ route: { params } }: ScreenProps<'DiseasesScreen'>) => (
  <RecordForm
    kind={checklist}
    title={text('Diseases Form')}
    form={form}
    params={params}
    start={(opened) => startOfFamily(opened, [])}
    given={undefined}
    onBackKey={goHome}
    onSaved={() => backToList(family)}
  />
);
