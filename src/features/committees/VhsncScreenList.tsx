import { text } from '@/base/texts';
import { RecordsScreen } from '@/lists/RecordsScreen';
import {
  alreadyApproved,
  approvalStatus,
  doneBy,
  inRuralChain,
  levelOrRemark,
  refusing,
  ruralWorkerAndSathi,
} from '@/lists/chain';
import type { Column, ListDeclaration } from '@/lists/declaration';
import { RoleId } from '@/records/chain';
import { placeName } from '@/records/places';
import { goHome, type ScreenProps } from '@/routes';

import { vhsnc, type Committee } from './committee';

const place: Column<Committee>['value'] = (committee, { language }) =>
  placeName(committee, 'village', language) || undefined;

const committees: ListDeclaration<Committee> = {
  title: text('VHSNC Profile Management'),
  look: 'cards',
  beginsWithBlock: true,
  closedTo: Object.values(RoleId).filter((role) => role !== RoleId.KORVEL_SATHI_RURAL),
  columns: [
    { title: text('Name'), value: 'vhsncName' },
    { title: text('Village Name'), value: place, show: ({ urban }) => !urban },
    { title: text('Ward'), value: place, show: ({ urban }) => urban },
    { ...approvalStatus, show: inRuralChain },
    { ...levelOrRemark, show: inRuralChain },
  ],
  taps: [
    alreadyApproved,
    ...refusing(ruralWorkerAndSathi, {
      3: doneBy.BAF,
      4: doneBy.DPC,
      5: doneBy.DAF,
      6: doneBy.STATE,
      7: doneBy.ANM,
    }),
    { open: 'edit' },
  ],
  search: { anyCase: ['vhsncName', 'villageName', 'villageNameHn'] },
};

export const VhsncScreenList = ({ route }: ScreenProps<'VhsncScreenList'>) => (
  <RecordsScreen kind={vhsnc} list={committees} params={route.params} onBack={goHome} />
);
