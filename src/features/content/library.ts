import { openServerLink } from '@/base/links';
import { text } from '@/base/texts';
import type { ListDeclaration, ListedRecord } from '@/lists/declaration';
import { ofUser } from '@/records/acting';
import { defineQuery, listFrom } from '@/records/queries';
import { api, fieldsOf } from '@/server/api';

export const ContentTypeId = { DOCUMENT: 1, IMAGE: 2, AUDIO: 3, VIDEO: 4 } as const;
const { DOCUMENT, IMAGE, AUDIO, VIDEO } = ContentTypeId;

export interface IECContentItem extends ListedRecord {
  contentTypeId?: number | null;
  contentType?: string | null;
  contentTypeHn?: string | null;
  contentName?: string | null;
  contentDetails?: string | null;
  fileType?: string | null;
  topicName?: string | null;
  topicNameHn?: string | null;
  /** The whole address of a document, a picture or a sound. */
  documentPath?: string | null;
  /** The whole address of a video. */
  contentUrl?: string | null;
}

/** The kinds of content, in the order of the tabs. `opens` stands on the viewer's button. */
export const contentTypes = [
  {
    id: DOCUMENT,
    title: text('Document'),
    opens: text('Open PDF'),
    icon: 'file-text',
    missing: text('PDF file not available'),
  },
  {
    id: IMAGE,
    title: text('Image'),
    opens: text('Download'),
    icon: 'download',
    missing: text('Image file not available'),
  },
  {
    id: AUDIO,
    title: text('Audio'),
    opens: text('Audio Play'),
    icon: 'play-circle',
    missing: text('Audio file not available'),
  },
  {
    id: VIDEO,
    title: text('Video'),
    opens: text('Play Video'),
    icon: 'play-circle',
    missing: text('Video file not available'),
  },
] as const;

export const typeOf = ({ contentTypeId }: IECContentItem) =>
  contentTypes.find(({ id }) => id === Number(contentTypeId));

const isVideo = (item: IECContentItem) => typeOf(item)?.id === VIDEO;

export const addressOf = (item: IECContentItem) => (isVideo(item) ? item.contentUrl : item.documentPath);

export const canDownload = (item: IECContentItem): boolean =>
  typeOf(item)?.id === DOCUMENT || typeOf(item)?.id === IMAGE;

/** Hands the item to the phone's browser, which shows, plays or saves it. */
export const openItem = (item: IECContentItem): Promise<void> =>
  openServerLink(addressOf(item), typeOf(item)?.missing ?? text('file not available'));

export const contentOf = defineQuery(
  async (typeId: number) => {
    const reply = await api.user.getByContTypeId(typeId, ofUser());
    const { data } = fieldsOf(reply);
    // Listed items count, whatever status comes with them.
    const items = Array.isArray(data) && data.length > 0 ? data : await listFrom(reply);
    return items.filter(Boolean) as IECContentItem[];
  },
  { own: true },
);

export const library: ListDeclaration<IECContentItem> = {
  title: text('IEC Content Management'),
  look: 'table',
  located: true,
  columns: [
    { title: text('Name'), value: ({ contentName }) => contentName || '-', width: 0.3 },
    {
      title: text('Content Format'),
      value: (item) => (isVideo(item) ? item.contentUrl && 'URL' : item.fileType) || '-',
      width: 0.2,
    },
    {
      title: text('Topic'),
      value: (item, { language }) => (language === 'hi' ? item.topicNameHn : item.topicName) || '-',
    },
    { title: text('Details'), value: ({ contentDetails }) => contentDetails || '-', width: 0.45 },
  ],
  taps: [{ open: 'view' }],
  tabs: contentTypes,
};
