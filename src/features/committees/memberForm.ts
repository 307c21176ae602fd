import { text } from '@/base/texts';
import type { PickItem } from '@/components/pickers/items';
import { toastIfEmpty } from '@/forms/check';
import type { FormDeclaration } from '@/forms/declaration';

import type { Committee, Member } from './committee';

export interface CommitteeGiven {
  opened?: Committee;
  villages: readonly PickItem[];
  designations: readonly PickItem[];
}

export const memberForm: FormDeclaration<Member, CommitteeGiven> = {
  name: 'committeeMember',
  fields: [
    { kind: 'text', name: 'mbrName', label: text('Member Name'), star: true },
    { kind: 'digits', name: 'mbrMob', label: text('Mobile Number'), maxLength: 10 },
    { kind: 'options', name: 'mbrGenderId', label: text('Gender'), items: 'gendersList', star: true },
    {
      kind: 'choice',
      name: 'currentDesignationId',
      label: text('Current Designation'),
      items: ({ given }) => given.designations,
    },
  ],
  checks: [
    toastIfEmpty('mbrName', text('Please Enter Member Name')),
    toastIfEmpty('mbrGenderId', text('Please Select Member Gender')),
  ],
};
