import { compareStoreWithDriver } from './store';

Object.assign(window, { compareStoreWithDriver });
