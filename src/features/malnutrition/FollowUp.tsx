import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { DateHelper } from '@/base/dates';
import { text } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { WideTable } from '@/components/frames/WideTable';
import { space } from '@/components/theme/look';
import { FormDialog } from '@/forms/FormDialog';
import { useFormHand } from '@/forms/useFormHand';

import type { Given } from './sections';
import type { CaseValues, Visit } from './treatment';
import { isOpen, startOfVisit, visitForm } from './visitForm';

const columns = [
  [text('S.No'), 44],
  [text('Scheduled Date Mtc'), 140],
  [text('Follow Up Date'), 104],
  [text('MTC Name'), 110],
  [text('Height'), 70],
  [text('Weight'), 70],
  [text('W/H SD Score'), 80],
  [text('MUAC(cm)'), 100],
] as const;

const shown = DateHelper.formatToOnlyDate;

/** The visits of a case. With `onOpen`, each scheduled date is a button. */
export function VisitTable({
  visits,
  onOpen,
}: {
  visits: readonly Visit[];
  onOpen?: (place: number) => void;
}) {
  const rows = visits.map((visit, place) => [
    place + 1,
    onOpen ? (
      <AppButton
        key="open"
        title={shown(visit.scheduleDate)}
        disabled={!isOpen(visits, place)}
        onPress={() => onOpen(place)}
        style={styles.date}
      />
    ) : (
      shown(visit.scheduleDate)
    ),
    shown(visit.followupDate),
    visit.schedulePlace,
    visit.followupHeight,
    visit.followupWeight,
    visit.followupWhsdScore,
    visit.followupMuac,
  ]);
  return <WideTable columns={columns} rows={rows} />;
}

/** The visits of the open case. What she enters goes to the server with the case. */
export function FollowUp() {
  const { values, set, mode } = useFormHand<CaseValues, Given>();
  const [open, setOpen] = useState<number>();
  const visits = values.mtcFollowup ?? [];
  const visit = open === undefined ? undefined : visits[open];
  return (
    <>
      <VisitTable visits={visits} onOpen={mode === 'edit' ? setOpen : undefined} />
      {visit ? (
        <FormDialog
          title={text('Insert Follow Up Information')}
          button={text('Add Follow Up')}
          form={visitForm}
          start={startOfVisit(visit)}
          given={{ dischargeDate: values.dischargeDate }}
          onSubmit={(entered) => set({ mtcFollowup: visits.map((one, at) => (at === open ? entered : one)) })}
          onClose={() => setOpen(undefined)}
        />
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({ date: { paddingHorizontal: space.xs } });
