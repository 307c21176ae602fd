import { compareFirstDownload } from './download';
Object.assign(window, { compareFirstDownload });
