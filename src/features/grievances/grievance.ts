import { fileTypeOf, type FileValue } from '@/base/fileTypes';
import { t, text } from '@/base/texts';
import type { Id } from '@/base/values';
import { sameId, type PickItem } from '@/components/pickers/items';
import type { ListedRecord } from '@/lists/declaration';
import { acting, ofUser } from '@/records/acting';
import { defineServerKind } from '@/records/kinds';
import { defineQuery, listFrom } from '@/records/queries';
import { api, fieldsOf, isRefused, listOf, messageOf } from '@/server/api';

import { grievanceMode } from './modes';

type Words = string | null;

// prettier-ignore
const placeKeys = [
  'blockId', 'blockTypeId', 'clusterId', 'districtId', 'hierarchyTypeId', 'hscHwcId', 'locationTypeId',
  'stateId', 'villageId', 'wardId',
] as const;

export interface Grievance extends ListedRecord, Partial<Record<(typeof placeKeys)[number], Id>> {
  complaint?: Words;
  /** 1 for the user's own grievance, 2 for somebody else's. */
  complaintId?: Id;
  grvnCategoryId?: Id;
  description?: Words;
  /** The level up to which the grievance has been handed. */
  grvnResLevelId?: Id;
  modeId?: number;
  modeName?: Words;
  requestTypeId?: number;
  attachment?: FileValue | null;
  /** The grievance's number. The server adds this key and the next three. */
  grn?: Words;
  createdOn?: Words;
  resolutionName?: Words;
  resolutionNameHn?: Words;
}

export interface StoredFile {
  fileTypeId?: Id;
  documentPath?: Words;
  /** The role of the user who attached the file. */
  roleId?: Id;
}

interface Category {
  categoryName?: Words;
  categoryNameHn?: Words;
}

export interface ListedGrievance extends Grievance, Category {
  complaintName?: Words;
  complaintNameHn?: Words;
  fileDetails?: readonly (StoredFile | null)[] | null;
}

const { modeId, modeName } = grievanceMode;
const ATTACHMENT = 29;

const levelOf = ({ grvnResLevelId }: Grievance): number => Number(grvnResLevelId || 1);

/** A grievance as the server has it by now; nothing where its list does not come. */
async function newestOf({ id }: Grievance): Promise<Grievance | undefined> {
  const reply = await api.master.getAllGrievanceHistoryByUserCode(ofUser());
  return listOf<Grievance>(reply).find((one) => sameId(one.id, id));
}

/** The changed grievance where it stands by now: it may have been forwarded, or opened again, since she opened it. */
async function atItsLevel(body: Grievance): Promise<Grievance> {
  const there = body.id ? await newestOf(body) : undefined;
  if (!there) return body;
  const grvnResLevelId = Math.max(levelOf(there), levelOf(body));
  return { ...body, grvnResLevelId, statusId: there.statusId ?? body.statusId };
}

declare module '@/server/requests' {
  interface Bodies {
    postSaveGrievanceData: Grievance;
  }
}

export const grievance = defineServerKind<Grievance & { workForUserCode?: Words }>({
  entity: 'grievance',
  title: text('Grievance'),
  mode: grievanceMode,
  own: true,
  async save(query, body) {
    const reply = await api.user.postSaveGrievanceData(query, await atItsLevel(body));
    const fields = fieldsOf(reply);
    if (!isRefused(reply) || fields.message) return reply;
    return { ...fields, message: text('something went wrong please try again later') };
  },
  // A grievance is always the user's own.
  body: ({ isWorkForOther: _forOther, workForUserCode: _other, ...values }) => values,
  files: [
    {
      field: 'attachment',
      title: text('Attachment'),
      send: (query, form) => api.user.postGrievanceFilesUpload(form, query),
      fields: ({ id }, userCode, mimeType) => [
        ['modeId', modeId],
        ['fileTypeId', fileTypeOf(mimeType)?.id],
        ['serviceTypeId', ATTACHMENT],
        ['mimeType', mimeType],
        ['id', id],
        ['userCode', userCode],
      ],
    },
  ],
  list: api.master.getAllGrievanceHistoryByUserCode,
  identity: ['grvnCategoryId', 'description'],
  form: ({ id }) => (id ? 'GrivenceFormEditScreen' : 'GrivenceFormScreen'),
  called: ({ grn, description }) => grn || description,
  // An "OK" without words must not read as a failure: she would raise it again.
  success: (_, reply) => (fieldsOf(reply).message ? messageOf(reply) : t('Record inserted successfully')),
});

/** What a new grievance begins with. Where `known` lacks a place, it is the user's. */
export function startOfGrievance(known: Grievance = {}): Grievance {
  const { user } = acting();
  return {
    ...Object.fromEntries(placeKeys.map((key) => [key, known[key] || user?.[key] || null])),
    id: known.id || 0,
    complaint: known.complaint || '',
    complaintId: known.complaintId || null,
    grvnCategoryId: known.grvnCategoryId || null,
    description: known.description || '',
    grvnResLevelId: known.grvnResLevelId || 1,
    modeId,
    modeName,
    requestTypeId: 1,
  };
}

export const startOfOpened = (opened: Grievance = {}): Grievance => ({
  ...startOfGrievance(opened),
  grn: opened.grn || '',
  createdOn: opened.createdOn || '',
  statusId: opened.statusId || null,
  resolutionName: opened.resolutionName || '',
  resolutionNameHn: opened.resolutionNameHn || '',
});

const RESOLVED = 19;
export const isResolved = ({ statusId }: Grievance): boolean => Number(statusId) === RESOLVED;

const STATE_LEVEL = 4;
export const canForward = (one: Grievance): boolean =>
  isResolved(one) && Number(one.grvnResLevelId || 1) < STATE_LEVEL;

/** Whether a forwarding that was not answered has arrived. */
export const wasForwarded = async (one: Grievance): Promise<boolean | undefined> => {
  const there = await newestOf(one);
  return there && levelOf(there) === STATE_LEVEL;
};

export const forwardToState = ({ id, statusId }: Grievance) =>
  api.user.postForwardToState(ofUser(), {
    id,
    resDesc: null,
    grvnResLevelId: STATE_LEVEL,
    statusId,
    isTransferred: true,
  });

/** The newest file of those who raise grievances, and of those who resolve them. */
export function filesOf({ fileDetails }: ListedGrievance) {
  const lastOf = (roles: readonly number[]) =>
    (fileDetails ?? []).filter((file) => roles.includes(Number(file?.roleId))).pop() ?? undefined;
  return { ISSUE_SUBMISSION: lastOf([4, 5, 6, 11, 12, 13]), SUBMISSION_OF_RESOLUTION: lastOf([10, 3]) };
}

export const categoryItem = (id: PickItem['id'], { categoryName, categoryNameHn }: Category): PickItem => ({
  id,
  label: categoryName || categoryNameHn || '',
  labelHindi: categoryNameHn || categoryName || '',
});

export const categoriesOf = defineQuery(
  async () => {
    const rows = await listFrom<Category & { id: number }>(
      api.master.getAllGrievanceCategoriesByUserCode(ofUser()),
    );
    return rows.filter(Boolean).map((row) => categoryItem(row.id, row));
  },
  { own: true },
);

/** For whom a grievance can be raised. */
export const forWhom = [
  { id: 1, label: text('Self') },
  { id: 2, label: text('On behalf of others') },
];
export const complainants = defineQuery(async () => forWhom, { own: true });

export const historyOf = defineQuery(
  async () =>
    (await listFrom<ListedGrievance>(api.master.getAllGrievanceHistoryByUserCode(ofUser()))).filter(Boolean),
  { own: true },
);
