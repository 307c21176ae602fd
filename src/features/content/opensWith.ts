import type { OpensWith } from '@/routes';

import { contentOf, ContentTypeId } from './library';

export const opensWith: OpensWith = {
  async IECContentManagementModuleRegistrationScreen() {
    const [formData] = await contentOf(ContentTypeId.IMAGE)
      .load()
      .catch(() => []);
    return { formData };
  },
};
