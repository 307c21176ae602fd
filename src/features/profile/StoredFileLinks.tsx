import { serverFile } from '@/base/fileTypes';
import { openWebLink } from '@/base/links';
import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';

import type { Profile } from './profile';

const links = [
  { fileTypeId: 1, icon: 'image', title: text('Open the stored picture') },
  { fileTypeId: 4, icon: 'file-text', title: text('Open the stored certificate') },
] as const;

/** Opens her first stored JPG and her first stored PDF outside the app. */
export function StoredFileLinks({ profile }: { profile: Profile }) {
  const { t } = useLanguage();
  return links.map(({ fileTypeId, icon, title }) => {
    const file = serverFile(
      profile.mediaFileList?.find((one) => Number(one.fileTypeId) === fileTypeId)?.fileUrl,
    );
    return file ? (
      <AppButton
        key={fileTypeId}
        title={t(title)}
        kind="quiet"
        icon={icon}
        onPress={() => void openWebLink(file.uri)}
      />
    ) : null;
  });
}
