import type { Samples } from '@/routes';

import { pickedWorker } from '../supervision/samples';

/** As a supervisor's list of workers opens the forms: with a profile where a report would stand. */
const forWorker = async () => ({ formData: (await pickedWorker()).formData as never, isNotKorvel: true });

export const samples: Samples = { HouseBaseScreen: forWorker, HomeBasedChildScreen: forWorker };
