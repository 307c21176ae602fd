import type { ListItem } from './lists';
import { pickList, type ReferenceName } from './pickLists';

test.each<[ReferenceName, Record<string, unknown>, object]>([
  [
    'castesList',
    { id: 1, casteName: 'General', casteNameHn: 'सामान्य' },
    { label: 'General', labelHindi: 'सामान्य' },
  ],
  ['deathTypesList', { id: 1, deathTypeEn: 'General', deathTypeHn: 'सामान्य' }, { labelHindi: 'सामान्य' }],
  ['financialYearsList', { id: 6, financialYear: '2026-27' }, { label: '2026-27', labelHindi: '2026-27' }],
  ['venuesList', { Id: 4, venueName: 'School', venueNameHn: null }, { id: 4, labelHindi: 'School' }],
  [
    'villagesList',
    { id: 601, label: 'Amarpur', labelHindi: 'अमरपुर' },
    { label: 'Amarpur', labelHindi: 'अमरपुर' },
  ],
  [
    'placeofAncList',
    { id: 1, ancPlace: 'School', ancPlaceHn: 'स्कूल', isRural: true },
    { label: 'School', labelHindi: 'स्कूल' },
  ],
  ['otherMeetingServicesList', { id: 2, service: 'Weighing' }, { label: 'Weighing', labelHindi: 'Weighing' }],
])('an entry of %s can be picked', (name, entry, item) => {
  expect(pickList(name, [entry as ListItem])[0]).toMatchObject(item);
});
