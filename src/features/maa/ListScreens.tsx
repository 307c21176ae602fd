import { useMemo } from 'react';
import { StyleSheet } from 'react-native';

import { inLanguage, text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { space } from '@/components/theme/look';
import { ApprovalList } from '@/lists/ApprovalList';
import type { RowAction } from '@/lists/RowTools';
import { ButtonTable, buttonTable, useBothYears, useFreshness, yearTabs } from '@/lists/buttonTables';
import type { ListDeclaration } from '@/lists/declaration';
import { isFromHub } from '@/records/chain';
import { sourceOf, useRecords } from '@/records/useRecords';
import { goHome, openScreen, type FeatureParams, type ScreenProps } from '@/routes';
import { messageOf } from '@/server/api';
import { usePickList, type PickListItem } from '@/state/pickLists';

import { maa, meetingsOfQuarter } from './kinds';
import { quarterOf, type Meeting, type Quarter } from './meeting';
import {
  MeetingCards,
  meetingCards,
  MeetingInfo,
  MeetingTable,
  meetingTable,
  useNamed,
} from './meetingLists';
import { maaMode } from './modes';

const none: readonly never[] = [];
const passedOn = ({ approval, isNotKorvel }: FeatureParams = {}) => ({ approval, isNotKorvel });

const quarters: ListDeclaration<Quarter> = {
  ...buttonTable<Quarter>(text('MAA Program'), [
    { title: text('Financial Year'), value: 'financialYear' },
    {
      title: text('Quarter'),
      value: (one, at) =>
        `${inLanguage(at.language, one.label, one.labelHindi)}(${inLanguage(at.language, one.duration, one.durationHn)})`,
      width: 0.55,
    },
  ]),
  tabs: yearTabs,
};

const quartersOf = (entries: readonly PickListItem[]) => entries.map(quarterOf);
const asHanded = (rows: readonly Quarter[]) => [...rows];

/** The quarters of this financial year and of the last: from each, its meetings are entered and read. */
export function MAAYearListFormPage({ route: { params } }: ScreenProps<'MAAYearListFormPage'>) {
  const { t } = useLanguage();
  const held = useBothYears(
    usePickList('currentQuartersList'),
    usePickList('previousQuartersList'),
    quartersOf,
  );
  const handed = useBothYears(none, params?.formData ?? none, asHanded);
  const actions: RowAction<Quarter>[] = [
    {
      icon: 'plus',
      name: text('Add'),
      show: ({ isActive }) => Number(isActive) === 1,
      press: (formData) => openScreen('MAAScreen', { ...passedOn(params), formData }),
    },
    {
      icon: 'eye',
      name: text('View'),
      press: (quarter) => openScreen('MAAEditListFormPage', { ...passedOn(params), quarter }),
    },
  ];
  const source = sourceOf<Quarter>(isFromHub(maaMode, params?.formId) ? handed : held);
  // Only the cards show how far each meeting's approval has come, and what was held before last year.
  const toCards = (
    <AppButton
      title={t(cards.title)}
      kind="quiet"
      icon="list"
      onPress={() => openScreen('MAAListFormPage', passedOn(params))}
      style={styles.button}
    />
  );
  return <ButtonTable list={quarters} source={source} actions={actions} onBack={goHome} footer={toCards} />;
}

const table = meetingTable(text('MAA Program'));
const infoTitle = text('MAA Information');

type TableProps = Omit<Parameters<typeof MeetingTable>[0], 'source'>;

function OfQuarter({ quarter: { id, fnYearId }, ...props }: TableProps & { quarter: Quarter }) {
  const source = useRecords(useMemo(() => meetingsOfQuarter(fnYearId, id), [fnYearId, id]));
  useFreshness(source.refresh);
  const records = useMemo(
    () => source.records.filter((one) => Number(one.fnYearId) === fnYearId && Number(one.quarterId) === id),
    [source.records, fnYearId, id],
  );
  return <MeetingTable {...props} source={{ ...source, records }} />;
}

export function MAAEditListFormPage({ route: { params } }: ScreenProps<'MAAEditListFormPage'>) {
  const onEdit = (formData: Meeting) => openScreen('MAAScreenEdit', { ...passedOn(params), formData });
  const props = { list: table, infoTitle, whole: true, onEdit };
  return params?.quarter ? (
    <OfQuarter {...props} quarter={params.quarter} />
  ) : (
    <MeetingTable {...props} source={sourceOf(params?.formData ?? none)} />
  );
}

const cards = meetingCards(text('MAA List'));

function OwnCards(props: Omit<Parameters<typeof MeetingCards>[0], 'source'>) {
  const source = useRecords(maa);
  useFreshness(source.refresh);
  return <MeetingCards {...props} source={source} />;
}

export function MAAListFormPage({ route: { params } }: ScreenProps<'MAAListFormPage'>) {
  const props = {
    list: cards,
    onOpen: (formData: Meeting, listItem: Meeting) =>
      openScreen('MAAScreenEdit', { ...passedOn(params), formData, listItem }),
    onAdd: params?.approval ? undefined : () => openScreen('MAAScreen', passedOn(params)),
  };
  return params && isFromHub(maaMode, params.formId) ? (
    <MeetingCards {...props} source={sourceOf(params.formData ?? none)} />
  ) : (
    <OwnCards {...props} />
  );
}

const buttons = ['decide', 'view'] as const;
const info = (meeting: Meeting) => <MeetingInfo meeting={meeting} />;

export function MAAApprovalListFormPage({ route: { params } }: ScreenProps<'MAAApprovalListFormPage'>) {
  const formData = useNamed((params?.formData ?? none) as readonly Meeting[]);
  return (
    <ApprovalList
      kind={maa}
      list={table}
      params={{ formData }}
      buttons={buttons}
      infoTitle={infoTitle}
      info={info}
      summary={info}
      success={(_, reply) => messageOf(reply)}
    />
  );
}

const styles = StyleSheet.create({
  button: { margin: space.xs },
});
