import { text } from '@/base/texts';
import { alertIfEmpty, alertIfWrong } from '@/forms/check';
import type { FormDeclaration } from '@/forms/declaration';

import { AddNewChild, ReferredChild } from './ChildParts';
import { admitDate, centre, noChild, referralDetails, referrer, type Given } from './sections';
import type { CaseValues } from './treatment';
import { alertIfMissing, noSugar, reading, sugarMessage } from './vitals';

export const referralForm: FormDeclaration<CaseValues, Given> = {
  name: 'mtcReferral',
  fields: [
    { kind: 'own', part: ReferredChild },
    centre,
    { kind: 'own', part: AddNewChild },
    {
      kind: 'heading',
      label: text('Admission Evaluation'),
      show: ({ given }) => !given.isAdmitted && !given.isDischarged,
    },
    { ...referrer, star: true, lock: () => true },
    ...referralDetails('PickerModalSymptomsContainerMtc'),
    admitDate,
    reading('weight', 'addmWeight', 5),
    reading('height', 'addmHeight', 5),
    reading('whsd', 'addmWhsdScore', 10),
    reading('muac', 'addmMuac', 4),
    reading('hb', 'addmHb', 4),
    reading('sugar', 'addmSugar', 4, {
      rules: [(value, { given }) => (given.isAdmitted ? undefined : sugarMessage(value))],
    }),
  ],
  checks: [
    noChild,
    alertIfWrong('centerName', 'samNo', 'registerNo', 'referralDate', 'phoneNo'),
    alertIfEmpty('addmDate', text('Please Enter admission date')),
    alertIfMissing('addmWeight', text('Please Enter Weight in Grams')),
    alertIfMissing('addmHeight', text('Please Enter Height in Cms')),
    alertIfMissing('addmWhsdScore', text('Please Enter W/H SD score')),
    alertIfMissing('addmMuac', text('Please Enter MUAC in cms')),
    alertIfMissing('addmHb', text('Please Enter HB value not more than 17')),
    alertIfMissing('addmSugar', noSugar),
  ],
};
