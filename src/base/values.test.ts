import {
  addArrayItemAtIndex,
  isObjectEquivalent,
  maskDigits,
  maskDigitsUpdated,
  numberOfCount,
} from './values';

test.each([
  ['234567890123', '******890123', '*0123'],
  ['2345 6789 0123', '**** *789 0123', '*9 0123'],
  ['23456789012', '23456789012', '*012'],
  ['2345678', '2345678', '2345678'],
  ['23a45', '23a45', '**a**'],
])('%s is masked as %s and as %s', (number, first, second) => {
  expect([maskDigits(number), maskDigitsUpdated(number)]).toEqual([first, second]);
});

test.each([
  ['२५', 25],
  ['1,200 ', 1200],
  ['१२.५', '12.5'],
  ['-5', '-5'],
  ['kg', null],
])('a count typed as "%s" is %j', (typed, count) => expect(numberOfCount(typed)).toBe(count));

test('objects are compared one level deep', () => {
  const list = [1];
  expect(isObjectEquivalent({ list }, { list })).toBe(true);
  expect(isObjectEquivalent({ list }, { list: [1] })).toBe(false);
  expect(isObjectEquivalent({ list }, { list, more: 1 })).toBe(false);
});

test('an item is put into a copy of the list', () => {
  const list = ['a', 'c'];
  expect([addArrayItemAtIndex(list, 1, 'b'), list]).toEqual([
    ['a', 'b', 'c'],
    ['a', 'c'],
  ]);
});
