import { RecordMode } from '@/features/modes';
import type { RecordModeKey } from '@/records/chain';

import { done, Refusal, type Answer, type Call } from './calls';
import { kinds } from './kinds';
import { recordById } from './records';
import { list } from './store';

const extensions: Record<string, string> = {
  'image/jpg': 'jpg',
  'image/jpeg': 'jpg',
  'image/png': 'png',
  'application/pdf': 'pdf',
  'application/vnd.ms-excel': 'xls',
  'text/csv': 'csv',
  'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet': 'xlsx',
  'text/xml': 'xml',
  'audio/mpeg': 'mp3',
  'audio/mp4': 'm4a',
  'video/mp4': 'mp4',
  'video/mpeg': 'mpeg',
  'application/msword': 'doc',
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document': 'docx',
  'text/plain': 'txt',
};

/** Stores the file of an upload. */
export async function keep({ form, saveFile }: Call) {
  const file = form.get('file');
  if (!file || typeof file === 'string') throw new Refusal('The file is missing.', 'फ़ाइल नहीं मिली।');
  const extension = extensions[String(form.get('mimeType') ?? file.type)] ?? extensions[file.type];
  if (!extension) throw new Refusal('This type of file is not accepted.', 'इस तरह की फ़ाइल नहीं चलेगी।');
  const documentPath = saveFile(new Uint8Array(await file.arrayBuffer()), extension);
  return { documentPath, fileTypeId: Number(form.get('fileTypeId')) || 1 };
}
export const stored = () => done('File uploaded successfully', 'फ़ाइल अपलोड हो गई');

/** Attaches a file to the record that the form names. */
export const attach: Answer = async (call) => {
  const { form, store, user } = call;
  const key = (Object.keys(kinds) as RecordModeKey[]).find(
    (one) => RecordMode[one].modeId === Number(form.get('modeId')),
  );
  if (!key) throw new Refusal('This kind of record takes no files.', 'इस रिकॉर्ड में फ़ाइल नहीं जुड़ती।');
  const id = String(form.get('sdowId') ?? form.get('mprId') ?? form.get('id') ?? '');
  // Trainings belong to their organiser; whoever takes part adds her photo.
  const record = key === 'training' ? store.get(key, id) : recordById(call, key, id);
  if (!record) throw new Refusal('This record is not on the server.', 'यह रिकॉर्ड सर्वर पर नहीं है।');
  const file = await keep(call);
  const serviceType = Number(form.get('serviceTypeId')) === 24 ? 'TRAINING_PHOTO' : 'TRAINING_CONTENT';
  // Beside `sdowId`, `id` names the file of a meeting that this one replaces.
  const named = form.has('sdowId') ? store.get('media', form.get('id')) : undefined;
  const old = named?.recordId === record.id ? named : undefined;
  const others = list(record.fileDetails).filter(
    ({ documentPath }) => !old || documentPath !== old.documentPath,
  );
  const fileDetails = [...others, { ...file, serviceType, roleId: user.roleId, userId: user.id }];
  const fileId = store.put('media', { ...old, ...file, recordId: record.id }).id;
  store.put(key, {
    ...record,
    ...file,
    fileDetails,
    sdMeetingFileId: fileId,
    otherMeetingFileId: fileId,
    activityMeetingFileId: fileId,
    ...(key === 'mpr' ? { caseStudyURL: call.origin + file.documentPath } : {}),
  });
  return stored();
};
