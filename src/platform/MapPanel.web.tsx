export { PlainMap as MapPanel } from './PlainMap';
