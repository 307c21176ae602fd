import { useMemo, useState } from 'react';

import { text, useLanguage } from '@/base/texts';
import { RecordList } from '@/lists/RecordList';
import type { RowAction } from '@/lists/RowTools';
import { useServerQuery } from '@/records/useServerQuery';
import { backToApproval, goToStart, openScreen, type ScreenProps } from '@/routes';

import {
  canDownload,
  contentOf,
  contentTypes,
  ContentTypeId,
  library,
  openItem,
  type IECContentItem,
} from './library';

const none: readonly never[] = [];

function Library({ approval }: { approval?: boolean }) {
  const [typeId, setTypeId] = useState<number>(ContentTypeId.DOCUMENT);
  const { answer, ...state } = useServerQuery(contentOf(typeId), { remembered: true });
  const { view, actions } = useMemo(() => {
    const press = (formData: IECContentItem) =>
      openScreen('IECContentManagementModuleRegistrationScreen', { formData, approval });
    const both: RowAction<IECContentItem>[] = [
      { icon: 'eye', name: text('View'), press },
      { icon: 'download', name: text('Download'), show: canDownload, press: (item) => void openItem(item) },
    ];
    return { view: press, actions: both };
  }, [approval]);
  return (
    <RecordList
      list={library}
      source={{ ...state, records: answer ?? none }}
      onOpen={view}
      actions={actions}
      onTab={(tab) => {
        const chosen = contentTypes.find((type) => type === tab)?.id ?? typeId;
        if (chosen === typeId) state.refresh();
        else setTypeId(chosen);
      }}
      onBack={approval ? backToApproval : goToStart}
    />
  );
}

export function IECContentManagementModuleListScreen({
  route,
}: ScreenProps<'IECContentManagementModuleListScreen'>) {
  const { language } = useLanguage();
  // In another language the library begins with the documents again.
  return <Library key={language} approval={route.params?.approval} />;
}
