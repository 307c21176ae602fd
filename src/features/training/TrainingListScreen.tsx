import { RecordList } from '@/lists/RecordList';
import { APPROVAL_TILE } from '@/records/chain';
import type { RecordKind } from '@/records/kinds';
import { useRecords } from '@/records/useRecords';
import { goHome, openScreen, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';

import { delivery } from '../pregnancy/delivery';

import { deliveryCards, type DeliveryCard } from './deliveryCards';

const DELIVERY_TILE = 22;

export function TrainingListScreen({ route }: ScreenProps<'TrainingListScreen'>) {
  const { formId, approval, isNotKorvel } = route.params ?? {};
  const source = useRecords<DeliveryCard>(delivery as RecordKind);
  useBackQuestion();
  const add = () =>
    openScreen('TrainingScreen', isNotKorvel ? { formId: DELIVERY_TILE, isNotKorvel } : { formId });
  return (
    <RecordList
      list={deliveryCards}
      source={source}
      onOpen={() => openScreen('TrainingScreen', { formId, approval, isNotKorvel })}
      onAdd={approval || formId === APPROVAL_TILE ? undefined : add}
      onBack={goHome}
    />
  );
}
