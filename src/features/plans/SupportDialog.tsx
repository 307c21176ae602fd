import { StyleSheet, View } from 'react-native';

import { text, useLanguage } from '@/base/texts';
import { TickBox } from '@/components/fields/TickBox';
import type { PickItem } from '@/components/pickers/items';
import { AppText } from '@/components/theme/AppText';
import { space } from '@/components/theme/look';
import { FormDialog } from '@/forms/FormDialog';
import type { Field, FormDeclaration } from '@/forms/declaration';
import { useFormHand } from '@/forms/useFormHand';
import { waitFor } from '@/forms/waiting';
import { acting, ofUser } from '@/records/acting';
import { RoleId } from '@/records/chain';
import { isUrban } from '@/records/places';
import { defineQuery, itemsFrom, listFrom } from '@/records/queries';
import { api } from '@/server/api';

import { asDay, firstDayOf, lastDayOf, namesOf, type Month } from './days';
import { own } from './pickLists';
import type { AprTask, Id, Plan } from './plan';

interface Support {
  supportyear: Month['year'];
  supportmonthId: Month['monthId'];
  supportdate?: string | null;
  supportday?: number;
  supportdayName?: string;
  toDate: string | null;
  memberId: Id;
  tasks: (AprTask & { isChecked?: boolean })[];
}

interface Given {
  years: readonly PickItem[];
  months: readonly PickItem[];
}

const monthOf = ({ supportyear, supportmonthId }: Support) => ({
  year: supportyear,
  monthId: supportmonthId,
});

const getAprUserList = defineQuery(({ year, monthId }: Month) => {
  const roleId = isUrban(acting().user) ? RoleId.KORVEL_SATHI_URBAN : RoleId.KORVEL_SATHI_RURAL;
  return itemsFrom(api.user.getUserListApr(ofUser(), { year, monthId, roleId }), 'name');
}, own);

const getAprListByUserId = defineQuery(
  async (fromDate: string, toDate: string, month: Month, userId: number) => {
    const body = { fromDate, toDate, ...month, userIds: [userId] };
    const [plan] = await listFrom<Plan>(api.user.getSupportTeamAprData(ofUser(), body));
    return plan?.aprTaskList ?? [];
  },
  own,
);

function Ticks() {
  const { t, language } = useLanguage();
  const { values, set } = useFormHand<Support, Given>();
  const { tasks } = values;
  const tick = (isChecked: boolean, only?: number) =>
    set({ tasks: tasks.map((task, place) => ((only ?? place) === place ? { ...task, isChecked } : task)) });
  if (tasks.length === 0) return <AppText color="text" style={styles.ticks} tx={t('No tasks to copy')} />;
  return (
    <View style={styles.ticks}>
      <TickBox
        label={t('Select all')}
        checked={tasks.every(({ isChecked }) => isChecked)}
        onChange={(isChecked) => tick(isChecked)}
      />
      {tasks.map(({ date, advncWorkName, advncWorkNameHn, workDone, isChecked }, place) => (
        <TickBox
          key={place}
          label={[asDay(date), (language === 'hi' && advncWorkNameHn) || advncWorkName, workDone]
            .filter(Boolean)
            .join(' · ')}
          checked={!!isChecked}
          onChange={(ticked) => tick(ticked, place)}
        />
      ))}
    </View>
  );
}

const day = (name: 'supportdate' | 'toDate', label: string) =>
  ({
    kind: 'date',
    name,
    label,
    half: true,
    keptAs: 'DD-MM-YYYY',
    from: ({ values }) => firstDayOf(monthOf(values)),
    to: ({ values }) => lastDayOf(monthOf(values)),
    clears: ['memberId', 'tasks'],
  }) satisfies Field<Support, Given>;

// Year and month stay those of the plan: only tasks of its own month can be copied into it.
const always = () => true;

const supportForm: FormDeclaration<Support, Given> = {
  name: 'supportTeam',
  fields: [
    {
      kind: 'choice',
      name: 'supportyear',
      label: text('Year'),
      half: true,
      items: ({ given }) => given.years,
      lock: always,
    },
    {
      kind: 'choice',
      name: 'supportmonthId',
      label: text('Month'),
      half: true,
      items: ({ given }) => given.months,
      lock: always,
    },
    {
      ...day('supportdate', text('From Date')),
      onChange({ values, set }) {
        const { day: supportday, dayName: supportdayName } = namesOf(values.supportdate);
        set({ supportday, supportdayName });
      },
    },
    day('toDate', text('To Date')),
    {
      kind: 'choice',
      name: 'memberId',
      label: text('Korvel Sathi'),
      query: ({ values }) => getAprUserList(monthOf(values)),
      clears: ['tasks'],
    },
    waitFor(
      ({ values }) => {
        const month = monthOf(values);
        const from = asDay(values.supportdate ?? firstDayOf(month));
        const to = asDay(values.toDate ?? lastDayOf(month));
        return values.memberId && getAprListByUserId(from, to, month, values.memberId);
      },
      (tasks, { set }) => set({ tasks }),
    ),
    { kind: 'own', part: Ticks, show: ({ values }) => !!values.memberId },
  ],
};

interface Props extends Given {
  month: Month;
  /** The ticked tasks, and the dialog's own values, which the plan's request carries. */
  onCopy: (tasks: AprTask[], working: Partial<Plan>) => void;
  onClose: () => void;
}

/** A block supervisor takes tasks of a Korvel Sathi into her own plan. */
export const SupportDialog = ({ month, years, months, onCopy, onClose }: Props) => (
  <FormDialog
    title={text('Support Team')}
    form={supportForm}
    start={{
      supportyear: month.year,
      supportmonthId: month.monthId,
      toDate: null,
      memberId: null,
      tasks: [],
    }}
    given={{ years, months }}
    button={text('Copy tasks')}
    onSubmit={({ tasks, toDate: _to, memberId: _member, ...working }) =>
      onCopy(
        tasks.filter(({ isChecked }) => isChecked),
        working,
      )
    }
    onClose={onClose}
  />
);

const styles = StyleSheet.create({ ticks: { width: '100%', marginTop: space.m } });
