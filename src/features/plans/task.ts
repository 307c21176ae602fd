// The dialog in which a task is added or changed, and the tasks that come of it.
import { DateUtils } from '@/base/dates';
import { text } from '@/base/texts';
import { withOnly } from '@/base/values';
import { sameId } from '@/components/pickers/items';
import { alertIf, alertIfWrong } from '@/forms/check';
import type { Field, FormDeclaration, Situation } from '@/forms/declaration';
import type { ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { ApprovalLevel, RecordStatus } from '@/records/chain';
import { Hierarchy, isUrban } from '@/records/places';
import { getByBlockTypeULB, getuchcuphcbyblockid } from '@/records/townPlaces';
import { store } from '@/state';
import { getApprovalStatusById, getLabelByIdAndMasters } from '@/state/labels';

import { asDay, firstDayOf, isSameMonth, lastDayOf, namesOf, thisMonth, type Month } from './days';
import {
  getNameOfTheCluster,
  getULBByCityList,
  getULBByDistrictIdList,
  getWardListByCluster,
  type WorkLists,
} from './pickLists';
import { isApproved, Place, withoutOldNames, type AprTask, type TaskValues } from './plan';

interface TaskGiven extends WorkLists, Month {
  /** The task that is changed. */
  edited?: AprTask;
}
type At = Situation<TaskValues, TaskGiven>;

const worksInArea = [1, 2, 3, 8, 9, 14];
const worksAtPlace = [4, 5, 6, 7, 10, 11, 14];

const isAreaWork = ({ values }: At) => worksInArea.includes(Number(values.advncWorkId));
const isAt =
  (place: number) =>
  ({ values }: At) =>
    sameId(values.placeVisitId, place);
const isInArea = (at: At) => isAreaWork(at) || isAt(Place.Village)(at);
const isInTown = (at: At) => at.urban && isInArea(at);
const isBelow = (level: number) => (at: At) => isInTown(at) && sameId(at.values.modalhierarchyTypeId, level);
const ifNew = (message: string) => (at: At) => (at.given.edited ? undefined : message);

/** Whether the words for other work are asked for. A stored task has them, whatever its work is called. */
const isOtherWork = ({ values, given: { edited } }: At): boolean =>
  (!!values.advncWorkId && /other/i.test(values.advncWorkName ?? '')) ||
  (!!edited?.otherAdvncWrk && sameId(values.advncWorkId, edited.advncWorkId));

const unitsOf =
  (level: number) =>
  ({ urban, values: { modalulbId } }: At) =>
    urban && modalulbId && getNameOfTheCluster(level, modalulbId);
const blockOf = ({ values }: At) => values.modalBlockId ?? acting().user?.blockId;

const centre = (kind: 'uchc' | 'uphc', label: string): Field<TaskValues, TaskGiven> => ({
  kind: 'choice',
  name: `modal${kind}Id`,
  label,
  show: (at) => isInTown(at) && !at.given.edited,
  query: (at) => blockOf(at) && getuchcuphcbyblockid(Number(blockOf(at)), kind),
});

const units = [
  { id: Hierarchy.cluster, label: 'Cluster', labelHindi: 'क्लस्टर' },
  { id: Hierarchy.hscHwc, label: 'HSC/HWC', labelHindi: 'एचएससी/एचडब्ल्यूसी' },
];

/** The values of one task alone: a new one, or another day, begins without them. */
const ofOneTask = {
  advncWorkId: null,
  placeVisitId: null,
  workDone: null,
  otherVisit: null,
  modalVillageId: null,
  modalWardId: null,
  modalBlockId: null,
  modalClusterId: null,
};

export const taskForm: FormDeclaration<TaskValues, TaskGiven> = {
  name: 'planTask',
  fields: [
    {
      kind: 'date',
      name: 'date',
      label: text('Date'),
      keptAs: 'DD-MM-YYYY',
      from: ({ given }) => firstDayOf(given),
      to: ({ given }) => lastDayOf(given),
      opensOn: ({ given }) => (isSameMonth(given, thisMonth()) ? new Date() : firstDayOf(given)),
      lock: ({ given }) => !!given.edited,
      required: ifNew(text('Please select date')),
      onChange: ({ values, set }) => set({ ...ofOneTask, ...namesOf(values.date) }),
    },
    {
      kind: 'choice',
      name: 'advncWorkId',
      label: text('Advance Work'),
      items: ({ given }) => given.works,
      required: text('Please Select Advance Work'),
      fill: ({ label, labelHindi }) => ({ advncWorkName: label, advncWorkNameHn: labelHindi }),
    },
    {
      kind: 'text',
      name: 'otherAdvncWrk',
      label: text('Other Advance Work'),
      show: isOtherWork,
    },
    {
      kind: 'choice',
      name: 'placeVisitId',
      label: text('Place of Visit'),
      items: ({ given }) => given.places,
      required: ({ values: { advncWorkId }, given }) =>
        worksAtPlace.includes(Number(advncWorkId)) && !sameId(advncWorkId, given.edited?.advncWorkId)
          ? text('Please Select Visit Place')
          : undefined,
    },
    {
      kind: 'text',
      name: 'otherVisit',
      label: text('Other visit details'),
      show: isAt(Place.Other),
      required: text('Please Enter Other Visit Details'),
    },
    {
      kind: 'choice',
      name: 'modalulbId',
      label: text('ULB'),
      show: isInTown,
      items: ({ given }) => given.ulbs,
      query: getULBByDistrictIdList,
      required: ifNew(text('Select ULB Name')),
      clears: ['modalClusterId', 'modalBlockId', 'modalhscHwcId', 'modalWardId'],
    },
    {
      kind: 'choice',
      name: 'modalBlockId',
      label: text('Block'),
      show: isAt(Place.Block),
      items: ({ given }) => given.blocks,
      query: ({ urban, values: { modalulbId } }) => urban && modalulbId && getULBByCityList(modalulbId),
      required: text('Please Select Block'),
    },
    {
      kind: 'choice',
      name: 'modalhierarchyTypeId',
      label: text('Facilitating Centre'),
      show: (at) => isInTown(at) && !at.given.edited,
      items: units,
      query: () => getByBlockTypeULB(),
      required: text('Please Select Cluster'),
    },
    {
      kind: 'choice',
      name: 'modalClusterId',
      label: text('Cluster'),
      show: (at) => isAt(Place.Cluster)(at) || isBelow(Hierarchy.cluster)(at),
      items: ({ given }) => given.clusters,
      query: unitsOf(Hierarchy.cluster),
      required: (at) =>
        isAt(Place.Cluster)(at) ? text('Please Select Cluster') : ifNew(text('Name of the Cluster'))(at),
      clears: ['modalWardId'],
    },
    {
      kind: 'choice',
      name: 'modalhscHwcId',
      label: text('HSC/HWC'),
      show: isBelow(Hierarchy.hscHwc),
      items: 'hswsList',
      query: unitsOf(Hierarchy.hscHwc),
      required: ifNew(text('Name of the HSC/HWC')),
    },
    {
      kind: 'choice',
      name: 'modalWardId',
      label: text('Ward'),
      show: (at) => isInTown(at) || (at.urban && isAt(Place.Ward)(at)),
      items: ({ given }) => given.wards,
      query(at) {
        const { modalClusterId, modalulbId } = at.values;
        return modalClusterId && modalulbId && getWardListByCluster(modalClusterId, modalulbId, blockOf(at));
      },
      required: (at) =>
        isAreaWork(at) || (isAt(Place.Ward)(at) && !at.given.edited) ? text('Please Select Ward') : undefined,
    },
    centre('uchc', text('UCHC')),
    centre('uphc', text('UPHC')),
    {
      kind: 'choice',
      name: 'modalVillageId',
      label: text('Village'),
      show: (at) => !at.urban && isInArea(at),
      items: ({ given }) => given.villages,
      required: text('Please Select Village'),
    },
    {
      kind: 'text',
      name: 'workDone',
      label: text('Work to be Done in Details'),
      lines: 3,
      required: text('Please Enter Details of Work to be Done'),
    },
  ],
  checks: [
    alertIfWrong('date', 'advncWorkId', 'placeVisitId', 'otherVisit', 'modalBlockId'),
    alertIf(
      'modalClusterId',
      (at) => isAt(Place.Cluster)(at) && !at.values.modalClusterId,
      text('Please Select Cluster'),
    ),
    alertIfWrong('workDone', 'modalulbId', 'modalhierarchyTypeId', 'modalClusterId', 'modalhscHwcId'),
    alertIfWrong('modalWardId', 'modalVillageId'),
  ],
};

/** A new task keeps the town's choices of the one before it. */
export const startOfTask = (last: TaskValues): TaskValues => ({
  date: null,
  day: null,
  dayName: null,
  ...ofOneTask,
  advncWorkName: last.advncWorkName,
  advncWorkNameHn: last.advncWorkNameHn,
  otherAdvncWrk: null,
  modalulbId: last.modalulbId,
  modalhierarchyTypeId: last.modalhierarchyTypeId,
  modalhscHwcId: last.modalhscHwcId,
  modaluchcId: last.modaluchcId,
  modaluphcId: last.modaluphcId,
});

/**
 * Her answers without those that the dialog has hidden since: a place that she picked before another goes out as it had
 * `begun`, and words for other work only with such work.
 */
export function asShown(values: TaskValues, begun: TaskValues, edited?: AprTask): TaskValues {
  const at = { values, urban: isUrban(acting().user), given: { edited } } as At;
  const hidden = taskForm.fields.flatMap((field) =>
    'name' in field && field.name.startsWith('modal') && field.show?.(at) === false ? field.name : [],
  );
  return {
    ...values,
    ...withOnly(begun, hidden),
    otherAdvncWrk: isOtherWork(at) ? values.otherAdvncWrk : null,
  };
}

export const valuesOfTask = (task: AprTask): TaskValues => ({
  date: asDay(task.date),
  day: null,
  dayName: task.day ?? null,
  advncWorkId: task.advncWorkId || null,
  advncWorkName: task.advncWorkName,
  advncWorkNameHn: task.advncWorkNameHn,
  placeVisitId: task.placeVisitId || null,
  workDone: task.workDone ?? null,
  otherAdvncWrk: task.otherAdvncWrk || null,
  otherVisit: task.otherVisit ?? null,
  modalVillageId: task.villageId || null,
  modalWardId: task.wardId || null,
  modalBlockId: task.blockId || null,
  modalClusterId: task.clusterId || null,
  modalhscHwcId: task.hscHwcId || null,
  modalulbId: task.ulbId || null,
  modaluchcId: task.uchcId || null,
  modaluphcId: task.uphcId || null,
  modalhierarchyTypeId: task.hierarchyTypeId || Hierarchy.cluster,
});

/** Whether a task is one village's or ward's. Any other may still have that of the work which it was before. */
export function isOfVillage(task: AprTask): boolean {
  const at = { values: valuesOfTask(task) } as At;
  return isInArea(at) || isAt(Place.Ward)(at);
}

type Lists = Pick<WorkLists, 'works' | 'places'>;

/** The names that a task carries beside its ids. */
export const withLabels = (task: AprTask, { works, places }: Lists, statusId = task.statusId): AprTask => ({
  ...task,
  placeVisitInfo: getLabelByIdAndMasters(places, task.placeVisitId),
  advanceWorkInfo: getLabelByIdAndMasters(works, task.advncWorkId),
  formStatusInfo: getApprovalStatusById(statusId, store.getState().master.formApprovalsList),
});

/** The words for the place "Other" do not stay with a task that has another place by now. */
const otherVisitOf = ({ placeVisitId, otherVisit }: TaskValues) =>
  Number(placeVisitId) === Place.Other ? otherVisit : null;

/** What the dialog says of a task. A place that was not chosen is that of `around`. */
function chosen(values: TaskValues, around: Partial<Record<`${string}Id`, unknown>> = {}) {
  const place = (id: number | null, key: `${string}Id`) => id ?? (around[key] as number | null) ?? null;
  return {
    villageId: place(values.modalVillageId, 'villageId'),
    wardId: place(values.modalWardId, 'wardId'),
    blockId: place(values.modalBlockId, 'blockId'),
    clusterId: place(values.modalClusterId, 'clusterId'),
    advncWorkId: values.advncWorkId,
    advncWorkName: values.advncWorkName,
    advncWorkNameHn: values.advncWorkNameHn,
    placeVisitId: values.placeVisitId,
    workDone: values.workDone,
    otherAdvncWrk: values.otherAdvncWrk,
    otherVisit: otherVisitOf(values),
    ...(isUrban(acting().user) && {
      hscHwcId: place(values.modalhscHwcId, 'hscHwcId'),
      ulbId: place(values.modalulbId, 'ulbId'),
      uchcId: place(values.modaluchcId, 'uchcId'),
      uphcId: place(values.modaluphcId, 'uphcId'),
    }),
  };
}

export function newTask(values: TaskValues, lists: Lists): AprTask {
  const { user } = acting();
  const { date, dayName } = values;
  return withLabels(
    { id: 0, districtId: user?.districtId, date, day: dayName, ...chosen(values, user) },
    lists,
  );
}

export function editedTask(task: AprTask, values: TaskValues, lists: Lists): AprTask {
  const now = chosen(values);
  return withLabels({ ...withoutOldNames(task, now), ...now }, lists, RecordStatus.InChain);
}

/** The last edit as the plan's request names it. */
export const selectedOf = (values: TaskValues): object => ({
  selectedAdvncWorkId: values.advncWorkId,
  selectedPlaceVisitId: values.placeVisitId,
  selectedOtherVisit: otherVisitOf(values),
  selectedWorkDone: values.workDone,
  selectedVillageId: values.modalVillageId,
  selectedWardId: values.modalWardId,
  selectedBlockId: values.modalBlockId,
  selectedClusterId: values.modalClusterId,
  selectedHscHwcId: values.modalhscHwcId,
  selectedUlbId: values.modalulbId,
});

/** A task of another's plan as a new one of hers. */
export const copiedTask = (source: AprTask, lists: Lists): AprTask =>
  withLabels(
    {
      id: 0,
      villageId: source.villageId,
      wardId: source.wardId,
      blockId: source.blockId,
      clusterId: source.clusterId,
      districtId: acting().user?.districtId,
      date: asDay(source.date),
      day: source.dayName ?? DateUtils.getDay(source.date),
      advncWorkId: source.advncWorkId,
      advncWorkName: source.advncWorkName,
      advncWorkNameHn: source.advncWorkNameHn,
      placeVisitId: source.placeVisitId,
      workDone: source.workDone,
      otherAdvncWrk: source.otherAdvncWrk,
      otherVisit: source.otherVisit,
    },
    lists,
    RecordStatus.InChain,
  );

/** The words for the levels of a decided task. */
export const decidedAt: Readonly<Partial<Record<number, string>>> = {
  [ApprovalLevel.FullyApproved]: text('Already Approved'),
  [ApprovalLevel.RejectedByKorvelSathi]: text('Rejected by Korvel Sathi'),
  [ApprovalLevel.RejectedByBaf]: text('Rejected by BAF'),
};

/** Why a task can no longer be changed. */
export function whyClosed(task: ListedRecord): string | undefined {
  if (Number(task.statusId) === RecordStatus.Rejected) return text('Rejected');
  return isApproved(task) ? text('Already Approved') : decidedAt[Number(task.approvedLevelId)];
}
