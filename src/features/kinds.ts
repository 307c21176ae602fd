// Apart from the list of features, which is read at every start: this runs the records' code of all of them.
import { kindsOf } from '@/routes/registry';

import { features } from '.';

/** Every kind of record: what the download, the upload and the Sync Data screen go through. */
export const kinds = kindsOf(features);
