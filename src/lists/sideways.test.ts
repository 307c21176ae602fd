import { lastStop, nextStop, stopsOf } from './sideways';

test('a table goes on to a column that begins beside the name, also at its end', () => {
  // Numbers, the name that stays, and five more columns on a screen of 360.
  const widths = [100, 120, 90, 90, 130, 80];
  const whole = 44 + widths.reduce((all, width) => all + width);
  const stops = stopsOf(widths, (place) => place === 0, 44);
  const last = lastStop(stops, whole, 360);
  const seen: number[] = [];
  for (let at = 0; at < last; seen.push(at)) at = Math.min(nextStop(stops, at, 360)?.at ?? last, last);
  expect(seen.map((at) => stops.findIndex((stop) => stop.at === at))).toEqual([2, 3]);
  expect(whole - last).toBeLessThanOrEqual(360);
});
