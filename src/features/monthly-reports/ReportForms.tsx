// The three forms of a report. They share their fields, and differ in what they require.
import { DateUtils } from '@/base/dates';
import { PDF } from '@/base/fileTypes';
import { text, useLanguage } from '@/base/texts';
import { TickBox } from '@/components/fields/TickBox';
import { sameId, type PickItem } from '@/components/pickers/items';
import { AppText } from '@/components/theme/AppText';
import { tone } from '@/components/theme/look';
import { around, rows } from '@/forms/builders';
import { alert, alertIf, alertIfWrong, firstWrong } from '@/forms/check';
import type { Check, Field, FormDeclaration, Situation } from '@/forms/declaration';
import { useFormHand } from '@/forms/useFormHand';
import { acting } from '@/records/acting';
import { Hierarchy } from '@/records/places';
import { defineQuery, itemsFrom } from '@/records/queries';
import { api } from '@/server/api';
import type { PickListItem } from '@/state/pickLists';

import { firstDayOf, isAhead, lastDayOf, todayIn, type Month } from '../plans/days';
import { cameBack } from '../plans/monthCards';
import {
  getNameOfTheCluster,
  getULBByCityList,
  getULBByDistrictIdList,
  monthsOfYear,
  own,
  yearItems,
  type WorkLists,
} from '../plans/pickLists';
import { Place } from '../plans/plan';

import { CaseStudy } from './CaseStudy';
import { OpenedTask } from './OpenedTask';
import {
  asksForTask,
  monthOfDay,
  newTaskRow,
  newWorkRow,
  worksInVillage,
  type Report,
  type Subject,
  type Task,
  type Work,
} from './report';

export interface ReportGiven extends WorkLists {
  years: readonly PickListItem[];
  assigners: readonly PickItem[];
  /** The form was opened from the history of reports. */
  history?: boolean;
  /** The report is approved: no work is added to it, none taken away. */
  isClosed?: boolean;
}
type At<Values> = Situation<Values, ReportGiven>;

const TRAINING = 10;

const numbered = (...names: [label: string, labelHindi: string][]): PickItem[] =>
  names.map(([label, labelHindi], place) => ({ id: place + 1, label, labelHindi }));

// The form of a whole month has lists of its own.
const Status = numbered(
  ['Not Started', 'शुरू नहीं हुआ'],
  ['Abundoned', 'छोड़ दिया'],
  ['Not Completed', 'पूरा नहीं हुआ'],
  ['Completed', 'पूरा हुआ'],
);
const VisitedPlace = numbered(
  ['State Headquarter', 'राज्य मुख्यालय'],
  ['District Headquarter', 'जिला मुख्यालय'],
  ['Block Headquarter', 'ब्लॉक मुख्यालय'],
  ['Cluster', 'क्लस्टर'],
  ['Village', 'गाँव'],
  ['Other', 'अन्य'],
);
const ActivityDesigned = numbered(
  ['Self', 'खुद'],
  ['KS', 'कोरवेल साथी'],
  ['BAF', 'बीएएफ'],
  ['DAF', 'डीएएफ'],
  ['DPC', 'डीपीसी'],
  ['State', 'राज्य'],
);

const getAllTrainingTypes = defineQuery(
  () => itemsFrom(api.master.getAllTrainingsType(), 'trainingName'),
  own,
);

const isAt =
  (place: number) =>
  ({ values }: At<{ placeVisitId?: unknown }>) =>
    sameId(values.placeVisitId, place);

const townOf = ({ urban, values }: At<unknown>) =>
  urban && ((values as Work).modalulbId ?? acting().user?.ulbId);

const block = {
  kind: 'choice',
  label: text('Block'),
  show: isAt(Place.Block),
  items: ({ given }: At<unknown>) => given.blocks,
  query: (at: At<unknown>) => townOf(at) && getULBByCityList(Number(townOf(at))),
} as const;

const cluster = {
  kind: 'choice',
  label: text('Cluster'),
  show: isAt(Place.Cluster),
  items: ({ given }: At<unknown>) => given.clusters,
  query: (at: At<unknown>) => townOf(at) && getNameOfTheCluster(Hierarchy.cluster, Number(townOf(at))),
} as const;

const villageOrWard = {
  kind: 'choice',
  label: ({ urban }: At<unknown>) => (urban ? text('Ward') : text('Village')),
  items: ({ urban, given }: At<unknown>) => (urban ? given.wards : given.villages),
} as const;

const activityStatus = (about: Subject['about'], required?: string) =>
  ({
    kind: 'choice',
    name: 'activityStatusId',
    label: text('Activity Status'),
    placeholder: text('Select Activity Status'),
    items: about === 'month' ? Status : 'activityStatusList',
    required,
  }) as const;

/** The last day of the month, or today while it is still ahead: work is reported once it is done. */
function lastDayToReport(month: Month) {
  const [last, today] = [lastDayOf(month), new Date()];
  return last && last < today ? last : today;
}

const rowDate = (required?: string): Field<Work, ReportGiven>[] => [
  {
    kind: 'date',
    name: 'date',
    label: text('Date'),
    half: true,
    keptAs: 'DD-MM-YYYY',
    from: (at) => firstDayOf(around<Report>(at)),
    to: (at) => lastDayToReport(around<Report>(at)),
    required,
    onChange: ({ values, set }) => set({ day: DateUtils.getDay(values.date) }),
  },
  { kind: 'shown', name: 'day', label: text('Day'), half: true, reads: ({ values }) => values.day ?? '' },
];

const visited = (messages: readonly string[] = []) =>
  [
    {
      kind: 'choice',
      name: 'villageId',
      label: text('Visited Village'),
      items: ({ urban, given }: At<unknown>) => (urban ? given.wards : given.villages),
      required: messages[0],
    },
    {
      kind: 'choice',
      name: 'placeVisitId',
      label: text('Visited Place'),
      items: VisitedPlace,
      required: messages[1],
    },
    { kind: 'text', name: 'otherVisit', label: text('Visit details'), required: messages[2] },
  ] as const;

function RejectReason() {
  const words = cameBack(useFormHand<Work, ReportGiven>().values);
  return words ? <AppText preset="PARAGRAPH_2M_14" style={red} tx={words} /> : null;
}
const red = { width: '100%', color: tone.wrong } as const;

function AssignedByOther() {
  const { t } = useLanguage();
  const { values, mode, set } = useFormHand<Work, ReportGiven>();
  return (
    <TickBox
      label={t('Activity Assigned By Other')}
      checked={!!values.isOther}
      onChange={(isOther) => set({ isOther })}
      disabled={mode === 'view' || mode === 'approve'}
      style={whole}
    />
  );
}
const whole = { width: '100%' } as const;

const missing = text('Please fill in this field');

/** Where a piece of work took place. Beside a task, she must name the place exactly, as its block or village. */
function placeOfWork(about: 'task' | 'work'): Field<Work, ReportGiven>[] {
  const required = about === 'task' ? missing : undefined;
  const ofTask: Field<Work, ReportGiven>[] = [
    {
      kind: 'choice',
      name: 'modalulbId',
      label: text('ULB'),
      show: (at) => at.urban && (isAt(Place.Block)(at) || isAt(Place.Cluster)(at)),
      items: ({ given }) => given.ulbs,
      query: getULBByDistrictIdList,
      clears: ['visitedBlockId', 'visitedClusterId'],
    },
    { ...block, name: 'visitedBlockId', required, fill: ({ id }) => ({ blockId: Number(id) }) },
    { ...cluster, name: 'visitedClusterId', required, fill: ({ id }) => ({ clusterId: Number(id) }) },
  ];
  const ofWork: Field<Work, ReportGiven>[] = [
    { ...block, name: 'blockId' },
    { ...cluster, name: 'clusterId' },
  ];
  return [
    {
      kind: 'choice',
      name: 'placeVisitId',
      label: text('Visited Place'),
      items: ({ given }) => given.places,
      required: missing,
    },
    ...(about === 'task' ? ofTask : ofWork),
    { ...villageOrWard, name: 'wardId', show: (at) => at.urban && isAt(Place.Village)(at), required },
    {
      ...villageOrWard,
      name: 'villageId',
      show: (at) => !at.urban && isAt(Place.Village)(at),
      required,
      // A new row may begin with village 0: the server gives that to a user without a village of her own.
      rules: [(value) => (value ? undefined : required)],
    },
    { kind: 'text', name: 'otherVisit', label: text('Visit details'), show: isAt(Place.Other), required },
  ];
}

const neverAssign = [1, 6, 7, 8, 10];
const ASSIGNS_IN_TOWN = 11;

function additionalWork(subject: Subject): Field<Report, ReportGiven> {
  const { about } = subject;
  const required = about === 'month' ? undefined : missing;
  const assigners = ({ values, urban, given }: At<Work>) => {
    if (about !== 'work') return about === 'month' ? ActivityDesigned : given.assigners;
    const left = urban ? neverAssign : [...neverAssign, ASSIGNS_IN_TOWN];
    return given.assigners.filter(({ id }) => !left.includes(Number(id)) || sameId(id, values.assignedById));
  };
  return rows<Report, Work, ReportGiven>({
    name: 'mprAdditionalWorkModelList',
    label: text('Additional Work'),
    rowTitle: text('Work'),
    newRow: () => newWorkRow(subject),
    most: 500,
    removeButton: about === 'task' ? text('Remove Task') : undefined,
    lock: ({ given }) => !!given.isClosed,
    // The server keeps the rows that a request leaves out.
    stays: ({ id }) => !!id,
    fields: [
      { kind: 'own', part: RejectReason },
      ...rowDate(about === 'month' ? text('Please select date') : undefined),
      { kind: 'text', name: 'workDetail', label: text('Work Details'), lines: 2, required },
      ...(about === 'month' ? visited() : placeOfWork(about)),
      { kind: 'own', part: AssignedByOther },
      {
        kind: 'text',
        name: 'otherName',
        label: text('Others'),
        show: ({ values }) => !!values.isOther,
        required: missing,
      },
      {
        kind: 'choice',
        name: 'assignedById',
        label: text('Activity Assigned By'),
        placeholder: text('Select Option'),
        show: ({ values }) => !values.isOther,
        items: assigners,
        required,
      },
      activityStatus(about, required),
    ],
  });
}

const rowsAreComplete: Check<Report, ReportGiven> = ({ messages }) => {
  const wrong = Object.keys(messages).find((path) => path.startsWith('mprAdditionalWorkModelList.'));
  return (
    wrong &&
    alert([text('Incomplete Additional Work entries:'), text('Please enter all mandatory fields.')], wrong)
  );
};

const advanceWork = {
  kind: 'choice',
  name: 'advncWorkId',
  label: text('Advance Work'),
  items: ({ given }: At<unknown>) => given.works,
} as const;

/** The task of a day, and how it went. */
function taskFields({ about, task }: Subject): Field<Report, ReportGiven>[] {
  const isOfWork = about === 'work';
  /** Some rules hold only where the opened task had a value. */
  const ifHad = (key: keyof Task, message: string) => ((task?.[key] ?? null) === null ? undefined : message);
  const noVillage = text('Please Select Village');
  return [
    {
      ...advanceWork,
      // The work tells the task from the others of its day, so it stays as it is.
      lock: () => !!task?.advncWorkId,
      required: ifHad('advncWorkId', text('Advanced work is required')),
      fill: ({ label, labelHindi }) => ({ advncWorkName: label, advncWorkNameHn: labelHindi }),
      clears: ['trainingTypeId'],
    },
    {
      kind: 'choice',
      name: 'trainingTypeId',
      label: text('Training Type'),
      show: ({ values }) => sameId(values.advncWorkId, TRAINING),
      query: () => getAllTrainingTypes(),
      required: ifHad('trainingTypeId', text('Please Select Training Type')),
    },
    {
      kind: 'choice',
      name: 'placeVisitId',
      label: text('Place of Visit'),
      items: ({ given }) => given.places,
      required: ifHad('placeVisitId', text('Please Select placeVisit')),
    },
    {
      ...villageOrWard,
      name: 'modalVillageId',
      show: isAt(Place.Village),
      required: ({ urban }) => (urban && !isOfWork ? text('Please Select Ward') : noVillage),
      fill: ({ id }) => ({ modalVillageIdAlt: Number(id) }),
    },
    {
      ...villageOrWard,
      name: 'modalVillageIdAlt',
      show: (at) => worksInVillage.includes(Number(at.values.advncWorkId)) && !isAt(Place.Village)(at),
      required: isOfWork ? noVillage : undefined,
    },
    { ...block, name: 'modalBlockId', required: text('Please Select Block') },
    { ...cluster, name: 'modalClusterId', required: text('Please Select cluster') },
    {
      kind: 'text',
      name: 'otherVisit',
      label: text('Other visit details'),
      show: isAt(Place.Other),
      required: ifHad('otherVisit', text('Please Enter Other Visit Details')),
    },
    {
      kind: 'text',
      name: 'workDone',
      label: text('Task Done in Details'),
      lines: 3,
      required: isOfWork ? text('Please Enter Work to be in Details') : undefined,
    },
    activityStatus(about, text('Please Select Activity Status')),
  ];
}

function formOfDay(subject: Subject): FormDeclaration<Report, ReportGiven> {
  const { about, task, date, approved } = subject;
  const isShown = !!(task ?? approved?.task) || !!approved?.rows.length;
  return {
    name: `report/${about}`,
    fields: [
      ...(isShown ? [{ kind: 'own', part: () => <OpenedTask subject={subject} /> } as const] : []),
      {
        kind: 'date',
        name: 'date',
        label: text('Date'),
        half: true,
        keptAs: 'DD-MM-YYYY',
        to: () => new Date(),
        lock: () => !!date,
        required: text('Please select date'),
        onChange({ values, set }) {
          const dayName = DateUtils.getDay(values.date);
          set({ ...monthOfDay(values.date), day: dayName, dayName });
        },
      },
      {
        kind: 'shown',
        name: 'dayName',
        label: text('Day'),
        half: true,
        reads: ({ values }) => DateUtils.getDay(values.date),
      },
      ...(asksForTask(subject) ? taskFields(subject) : []),
      additionalWork(subject),
      {
        kind: 'file',
        name: 'caseStudy',
        label: text('*Maximum picture size is 2 MB'),
        button: text('Upload Case Study(pdf only)'),
        types: [PDF],
        shownBy: CaseStudy,
        show: ({ given, mode }) => mode === 'new' && (about === 'work' || !given.history),
      },
    ],
    showButton: ({ values }) => asksForTask(subject) || values.mprAdditionalWorkModelList.length > 0,
    checks: [
      alertIfWrong('date'),
      rowsAreComplete,
      alertIfWrong('modalVillageId', 'modalVillageIdAlt', 'modalBlockId', 'modalClusterId', 'placeVisitId'),
      alertIfWrong('workDone', 'otherVisit', 'advncWorkId', 'activityStatusId', 'trainingTypeId'),
    ],
  };
}

const formOfMonth = (subject: Subject): FormDeclaration<Report, ReportGiven> => ({
  name: 'report/month',
  fields: [
    {
      kind: 'choice',
      name: 'year',
      label: text('Year'),
      half: true,
      items: ({ given }) => yearItems(given.years),
      clears: ['monthId'],
    },
    {
      kind: 'choice',
      name: 'monthId',
      label: text('Month'),
      half: true,
      items: ({ values: { year }, given }) =>
        monthsOfYear(given.years, year).filter(({ id }) => !isAhead(firstDayOf({ year, monthId: id }))),
      required: text('Please select month'),
      onChange: ({ values, set }) => set(todayIn(values)),
    },
    ...visited(
      subject.isOfDay
        ? []
        : [
            text('Please Select village'),
            text('Please Select placeVisit'),
            text('Please Enter Other Visit Details'),
          ],
    ),
    { ...advanceWork, required: subject.isOfDay ? undefined : text('Please Enter Advance Work Details') },
    {
      kind: 'text',
      name: 'otherAdvncWrk',
      label: text('Other Advance Work'),
      required: subject.isOfDay ? undefined : text('Please Enter Other Advance Work'),
    },
    {
      kind: 'text',
      name: 'workDone',
      label: text('Work to be Done in Details'),
      lines: 2,
      required: subject.isOfDay ? undefined : text('Please Enter Work to be in Details'),
    },
    rows<Report, Task, ReportGiven>({
      name: 'mprTaskModelList',
      label: text('Tasks'),
      rowTitle: text('Task'),
      newRow: newTaskRow,
      fields: [
        ...rowDate(text('Please select date')),
        { kind: 'text', name: 'workDetail', label: text('Task Details') },
        { kind: 'text', name: 'workDone', label: text('Task Done in Details') },
        ...visited(),
        activityStatus('month'),
      ],
    }),
    additionalWork(subject),
  ],
  checks: [
    alertIfWrong('villageId', 'placeVisitId', 'workDone', 'otherAdvncWrk', 'otherVisit', 'advncWorkId'),
    firstWrong,
    // No list and no approval shows what stands above the rows.
    alertIf(
      'mprTaskModelList',
      ({ values }) => !values.mprTaskModelList?.length && !values.mprAdditionalWorkModelList?.length,
      text('Please add a task or additional work'),
    ),
  ],
});

export const reportForm = (subject: Subject) =>
  (subject.about === 'month' ? formOfMonth : formOfDay)(subject);
