import { useLanguage } from '@/base/texts';
import type { RecordKind } from '@/records/kinds';
import { useRecords, type Records } from '@/records/useRecords';

/** One child's rows: those on the phone, then the server's. */
export function useChild<Rec extends object>(kind: RecordKind<Rec>, childId: number): Records<Rec> {
  const { t } = useLanguage();
  const source = useRecords(kind, { childId });
  const problem =
    source.problem && `${t('Unable to get child data.Please contact admin.')}\n${source.problem}`;
  return { ...source, problem };
}
