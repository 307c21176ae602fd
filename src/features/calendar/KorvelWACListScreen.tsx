import { text } from '@/base/texts';
import { RecordList, type OpenMode } from '@/lists/RecordList';
import { alreadyApproved, approvalStatus, levelOrRemark } from '@/lists/chain';
import type { ListDeclaration } from '@/lists/declaration';
import { rejection } from '@/lists/rejection';
import { cardAndArrow } from '@/lists/taps';
import { RoleId } from '@/records/chain';
import { useRecords } from '@/records/useRecords';
import { goHome, openScreen } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';

import { arrowRefuses, cardRefuses, forChain, numbers, whose } from '../diary/visitCards';
import { family, type Family } from '../families/family';

const calendarCards: ListDeclaration<Family> = {
  title: text('Korvel WAC List'),
  look: 'cards',
  columns: [
    ...whose<Family>(({ name }) => name),
    forChain(approvalStatus),
    ...rejection([RoleId.KORVEL_RURAL]),
    forChain(levelOrRemark),
  ],
  ...cardAndArrow([alreadyApproved, ...cardRefuses], arrowRefuses),
  search: { anyCase: ['name', 'villageName'], asTyped: numbers },
};

const open = (formData: Family, mode: OpenMode) =>
  openScreen('KorvelWACScreen', { formData, iSApprovalList: mode === 'view' });

/** The worker's households, from which her calendar is opened. */
export function KorvelWACListScreen() {
  useBackQuestion();
  const source = useRecords(family);
  return (
    <RecordList
      list={calendarCards}
      source={source}
      onOpen={open}
      onAdd={() => openScreen('KorvelWACScreen')}
      onBack={goHome}
    />
  );
}
