import { placeName } from './places';

const first = { villageId: 601, villageName: 'Amarpur', villageNameHn: 'अमरपुर' };

test.each([
  ['in a list', { villageList: [first] }, 'Amarpur', 'अमरपुर'],
  [
    'in a list beside empty fields of its own',
    { villageId: null, villageName: null, villageNameHn: null, villageList: [first] },
    'Amarpur',
    'अमरपुर',
  ],
  ['by its own fields', { ...first, villageList: null }, 'Amarpur', 'अमरपुर'],
  [
    'anew since the list came',
    { villageId: 602, villageName: 'Karanpura', villageList: [first] },
    'Karanpura',
    'Karanpura',
  ],
])('a record that tells its village %s', (_, record, english, hindi) => {
  expect(placeName(record, 'village', 'en')).toBe(english);
  expect(placeName(record, 'village', 'hi')).toBe(hindi);
});
