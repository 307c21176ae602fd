import { measure } from './sizing';

const screen = (width: number, height: number, statusBar = 0) => measure({ width, height }, statusBar);

test('a phone scales by its width, a tablet by its height', () => {
  expect(screen(375, 812).rfv(16)).toBe(16);
  const phone = screen(360, 640, 24);
  expect([phone.rfv(16), phone.rfv(16, 1000), phone.rfv(0), phone.rfp(50)]).toEqual([15.36, 15.36, 0, 308]);
  expect(screen(800, 1224, 24).rfv(16)).toBe(23.65);
});

test('started on its side, a screen loses nothing to the status bar', () => {
  expect(screen(1224, 800, 24).rfp(100)).toBe(1224);
});
