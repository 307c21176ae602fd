import { useMemo } from 'react';

import { text } from '@/base/texts';
import { RecordList } from '@/lists/RecordList';
import { WhileInFront } from '@/lists/WhileInFront';
import { alreadyApproved, approvalStatus, levelOrRemark } from '@/lists/chain';
import type { ListDeclaration, ListSituation } from '@/lists/declaration';
import { useActing } from '@/records/acting';
import { RoleId } from '@/records/chain';
import { useRecords } from '@/records/useRecords';
import { goHome, openScreen, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';

import { vhsnc, type Committee } from './committee';

const { BAF, KORVEL_SATHI_RURAL, KORVEL_RURAL } = RoleId;
const isRural = ({ role }: ListSituation) =>
  role === BAF || role === KORVEL_SATHI_RURAL || role === KORVEL_RURAL;
const done = (level: number, say: string) => ({
  roles: [KORVEL_SATHI_RURAL, KORVEL_RURAL],
  levels: [level],
  say,
});

const committees: ListDeclaration<Committee> = {
  title: text('VHSNC Profile Management'),
  look: 'cards',
  columns: [
    { title: text('Name'), value: 'vhsncName' },
    {
      title: text('Village Name'),
      value: ({ villageName, villageNameHn }, { language }) =>
        (language === 'hi' && villageNameHn) || villageName,
    },
    { ...approvalStatus, show: isRural },
    { ...levelOrRemark, show: isRural },
  ],
  taps: [
    alreadyApproved,
    done(3, text('Approval already done by BAF.')),
    done(4, text('Approval already done by DPC.')),
    done(5, text('Approval already done by DAF.')),
    done(6, text('Approval already done by STATE.')),
    done(7, text('Approval already done by ANM/CHO.')),
    { open: 'edit' },
  ],
  search: { anyCase: ['vhsncName', 'villageName', 'villageNameHn'] },
};

const FOR_APPROVAL = 4201;
const APPROVAL_TILE = 33;
const nothing = { records: [], loading: false, refresh() {} };

export function VhsncScreenList({ route: { params = {} } }: ScreenProps<'VhsncScreenList'>) {
  const { formId, formData, approval = false } = params;
  useBackQuestion();
  const handed = useMemo(
    () =>
      Array.isArray(formData)
        ? [...(formData as Committee[])].sort((one, other) => Number(other.id) - Number(one.id))
        : [],
    [formData],
  );
  const open = (record: Committee) => openScreen('VHSNCRegistartionScreen', { formData: record, approval });
  return (
    <WhileInFront>
      {formId === FOR_APPROVAL ? (
        <RecordList list={committees} source={nothing} handed={handed} onOpen={open} onBack={goHome} />
      ) : (
        <Own onOpen={open} canAdd={!approval && formId !== APPROVAL_TILE} />
      )}
    </WhileInFront>
  );
}

function Own({ onOpen, canAdd }: { onOpen: (record: Committee) => void; canAdd: boolean }) {
  const role = useActing().user?.roleId;
  const add = canAdd && role === KORVEL_SATHI_RURAL ? () => openScreen('VHSNCRegistartionScreen') : undefined;
  return (
    <RecordList list={committees} source={useRecords(vhsnc)} onOpen={onOpen} onAdd={add} onBack={goHome} />
  );
}
