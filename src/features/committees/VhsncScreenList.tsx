import { useMemo } from 'react';

import { text } from '@/base/texts';
import { RecordList } from '@/lists/RecordList';
import {
  alreadyApproved,
  approvalStatus,
  doneBy,
  inRuralChain,
  levelOrRemark,
  refusing,
  ruralWorkerAndSathi,
} from '@/lists/chain';
import type { ListDeclaration } from '@/lists/declaration';
import { useActing } from '@/records/acting';
import { isFromHub, APPROVAL_TILE, RoleId } from '@/records/chain';
import { useAsTheyStand } from '@/records/standing';
import { noRecords, useRecords } from '@/records/useRecords';
import { goHome, openScreen, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';

import { vhsnc, type Committee } from './committee';
import { vhsncMode } from './modes';

const { KORVEL_SATHI_RURAL } = RoleId;

const committees: ListDeclaration<Committee> = {
  title: text('VHSNC Profile Management'),
  look: 'cards',
  beginsWithBlock: true,
  columns: [
    { title: text('Name'), value: 'vhsncName' },
    {
      title: text('Village Name'),
      value: ({ villageName, villageNameHn }, { language }) =>
        (language === 'hi' && villageNameHn) || villageName,
    },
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

export function VhsncScreenList({ route: { params = {} } }: ScreenProps<'VhsncScreenList'>) {
  const { formId, formData, approval = false } = params;
  useBackQuestion();
  const given = useMemo(
    () =>
      Array.isArray(formData)
        ? [...(formData as Committee[])].sort((one, other) => Number(other.id) - Number(one.id))
        : [],
    [formData],
  );
  const handed = useAsTheyStand(vhsncMode, given);
  const open = (record: Committee) => openScreen('VHSNCRegistartionScreen', { formData: record, approval });
  return isFromHub(vhsncMode, formId) ? (
    <RecordList list={committees} source={noRecords} handed={handed} onOpen={open} onBack={goHome} />
  ) : (
    <Own onOpen={open} canAdd={!approval && formId !== APPROVAL_TILE} />
  );
}

function Own({ onOpen, canAdd }: { onOpen: (record: Committee) => void; canAdd: boolean }) {
  const role = useActing().user?.roleId;
  const add = canAdd && role === KORVEL_SATHI_RURAL ? () => openScreen('VHSNCRegistartionScreen') : undefined;
  return (
    <RecordList list={committees} source={useRecords(vhsnc)} onOpen={onOpen} onAdd={add} onBack={goHome} />
  );
}
