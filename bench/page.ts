import { compareFirstDownload } from './download';
import { compareStoreWithDriver } from './store';

Object.assign(window, { compareFirstDownload, compareStoreWithDriver });
