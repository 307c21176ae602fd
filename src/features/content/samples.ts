import type { Samples } from '@/routes';

import { contentOf, ContentTypeId } from './library';

export const samples: Samples = {
  async IECContentManagementModuleRegistrationScreen() {
    const [formData] = await contentOf(ContentTypeId.IMAGE)
      .load()
      .catch(() => []);
    return { formData };
  },
};
