import { useEffect, useState } from 'react';

import type { FileValue } from '@/base/fileTypes';
import { acting } from '@/records/acting';
import { SHOWN_FILES, waitingFiles, type WaitingFile } from '@/records/files';
import type { RecordKind } from '@/records/kinds';

import { useOpenForm } from './useFormHand';

/** The files of a record that are still to be sent: the server cannot show them yet. */
export function useFilesOfRecord(kind: RecordKind, rowKey: number): readonly WaitingFile[] {
  const [files, setFiles] = useState<readonly WaitingFile[]>([]);
  useEffect(() => {
    waitingFiles([kind], acting().user?.userCode ?? '', rowKey).then(setFiles, console.warn);
  }, [kind, rowKey]);
  return files;
}

/** Shows the files that wait on the phone for an opened record: she need not take the photo again. */
export function KeptFiles({ kind, rowKey }: { kind: RecordKind; rowKey: number }) {
  const { form } = useOpenForm();
  useEffect(() => {
    waitingFiles([kind], acting().user?.userCode ?? '', rowKey).then((files) => {
      for (const { field, uri, type, record } of files) {
        const shown = form.all()[field] as FileValue | null | undefined;
        const kept: FileValue = { uri, type, held: true, ...(record === null && { waits: true }) };
        if (!shown || shown.held) form.set({ [field]: kept });
      }
      if (files.length > 0) form.set({ [SHOWN_FILES]: files.map(({ field }) => field) });
    }, console.warn);
  }, [form, kind, rowKey]);
  return null;
}
