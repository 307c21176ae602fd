import { shownAlert } from '@/base/alerts';
import { setLanguage } from '@/base/texts';
import { check } from '@/forms/check';
import { rescuePicture } from '@/forms/lostPicture';
import type { ListSituation } from '@/lists/declaration';
import { tapFor } from '@/lists/taps';
import { textsOf } from '@/lists/texts';
import { takePicture } from '@/platform/camera';
import { askPermission } from '@/platform/permissions';
import { currentPosition } from '@/platform/position';
import { store } from '@/state';
import { startDataSource } from '@/store';

import { deliveryCards } from './deliveryCards';
import { registrationForm } from './forms';
import { trainingBatch, trainingVenue } from './kinds';
import { webAddressOf } from './links';
import { keepProof, keptProof, openCamera, positionOf } from './presence';
import { inPersonTable, onlineTable, trainingTable } from './tables';
import {
  asSent,
  startOfBatch,
  startOfTraining,
  trainersWithCodes,
  trainingBody,
  type TrainingValues,
} from './training';
import { venueForm } from './venueForm';

jest.mock('@/platform/camera', () => ({
  takePicture: jest.fn(),
  pictureOfLastStart: async () => ({ uri: 'lost', type: 'image/jpeg' }),
}));
jest.mock('@/platform/permissions', () => ({ askPermission: jest.fn() }));
jest.mock('@/platform/position', () => ({ currentPosition: jest.fn() }));
jest.mock('@/platform/files', () => ({ keepFile: async (uri: string) => `kept/${uri}` }));

const user = { id: 9, userCode: '51000001', roleId: 5, stateId: 0, districtId: 101, blockId: 0 };
beforeAll(async () => {
  await startDataSource();
  store.dispatch({ type: 'DO_LOGIN', payload: user });
  await setLanguage('en');
});
const about = { mode: 'new' as const, role: 5, urban: false };

describe('the photo at the venue', () => {
  const venue = { latitude: 22.1, longitude: 82.1 };
  const north = (metres: number) => ({ ...venue, latitude: 22.1 + metres / 111_194.93 });
  const fails = () => Promise.reject(new Error('no'));
  const picture = async () => ({ uri: 'photo', type: 'image/jpeg' });
  const all = {
    venue: venue as object,
    refused: '',
    position: async () => north(99.9),
    picture: picture as typeof takePicture,
  };

  test.each<[string, Partial<typeof all>, boolean, string | undefined]>([
    ['just within 100 m', {}, true, undefined],
    ['just beyond', { position: async () => north(100.1) }, false, 'Location Mismatch\n'],
    [
      'far from a venue without coordinates',
      { venue: { latitude: '0' }, position: async () => north(9000) },
      true,
      undefined,
    ],
    ['without a position', { position: fails }, false, 'Your location could not be found'],
    ['without the location permission', { refused: 'location' }, false, 'Location Permission needs'],
    ['without the camera permission', { refused: 'camera' }, false, 'App needs access to your camera'],
    ['given up', { picture: async () => undefined }, false, undefined],
    ['with a broken camera', { picture: fails }, false, 'Failed to open camera'],
  ])('%s', async (_, changes, isTaken, message) => {
    const now = { ...all, ...changes };
    jest.useFakeTimers();
    jest
      .mocked(askPermission)
      .mockImplementation(async (what) => (what === now.refused ? 'denied' : 'granted'));
    jest.mocked(currentPosition).mockImplementation(now.position);
    jest.mocked(takePicture).mockImplementation(now.picture);
    shownAlert.set(undefined);
    const proof = await openCamera(positionOf(now.venue), 'attendance');
    jest.runOnlyPendingTimers();
    jest.useRealTimers();
    expect(proof).toEqual(
      isTaken
        ? { photo: { uri: 'kept/photo', type: 'image/jpeg' }, position: await now.position() }
        : undefined,
    );
    expect(shownAlert.get()?.message.slice(0, message?.length)).toBe(message);
  });

  test('is there again, with its position, when Android ended the app behind the camera', async () => {
    jest.mocked(askPermission).mockResolvedValue('granted');
    jest.mocked(currentPosition).mockResolvedValue(venue);
    await new Promise<void>((isInFront) => {
      jest.mocked(takePicture).mockImplementation(() => new Promise(() => isInFront()));
      void openCamera(venue, 'attendance');
    });
    await rescuePicture();
    expect(await keptProof('another')).toBeUndefined();
    expect(await keptProof('attendance')).toEqual({
      photo: { uri: 'kept/lost', type: 'image/jpeg' },
      position: venue,
    });
  });

  test('stays with its position until it is sent, also when she begins another and gives up', async () => {
    jest.mocked(askPermission).mockResolvedValue('granted');
    jest.mocked(currentPosition).mockResolvedValue(venue);
    jest.mocked(takePicture).mockResolvedValue({ uri: 'photo', type: 'image/jpeg' });
    const proof = await openCamera(venue, 'unsent');
    expect(await keptProof('unsent')).toEqual(proof);
    jest.mocked(currentPosition).mockResolvedValue(north(50));
    jest.mocked(takePicture).mockResolvedValue(undefined);
    expect(await openCamera(venue, 'unsent')).toBeUndefined();
    expect([await keptProof('unsent'), await keptProof('unsent')]).toEqual([proof, proof]);
    await keepProof('unsent', undefined);
    expect(await keptProof('unsent')).toBeUndefined();
  });
});

test.each([
  [' example.org/a ', 'https://example.org/a'],
  ['HTTP://example.org', 'HTTP://example.org'],
  ['tel:112', 'https://tel:112'],
  ['  ', undefined],
])('the link "%s" opens as %s', (link, address) => {
  expect(webAddressOf(link)).toBe(address);
});

test.each<[Partial<TrainingValues>, string | undefined]>([
  [{ venueId: 1 }, 'Please enter the name of the training'],
  [{ name: 'A', trainingLink: ' ' }, 'Please choose a venue, or enter a training link'],
  [{ name: 'A', trainingLink: 'example.org' }, undefined],
  [{ name: 'A', venueId: 1 }, undefined],
])('a training with %j', (typed, message) => {
  const { complaint } = check(
    registrationForm,
    { ...about, given: undefined },
    { ...startOfTraining(), ...typed },
  );
  expect(complaint?.texts[0]).toBe(message);
});

test.each<[Partial<TrainingValues>, number]>([
  [{}, 0],
  [{ batchName: ' ' }, 0],
  [{ batchSize: 20 }, 1],
])('a training beside a batch with %j asks %i times before it is saved', (typed, times) => {
  const whole = { ...startOfTraining(), name: 'A', venueId: 1, ...typed };
  const { questions = [] } = check(registrationForm, { ...about, given: undefined }, whole);
  expect(questions).toHaveLength(times);
});

const people = [11, 12].map((trainerId) => ({ id: 0, trainerId, roleId: 6 }));

test('a new training names its trainers by id; an edit sends entries, and keeps its venue and a cost of 0', () => {
  const nulls =
    'name trainingModeId topicId designation fromDate toDate fromTime toTime batchId trainingLink venueId slNoId goiId subGoiNum moduleId tentativeExpence';
  const empty = {
    ...Object.fromEntries(nulls.split(' ').map((key) => [key, null])),
    id: 0,
    isRefresher: false,
    roleId: 5,
    perUnitCost: '',
    remainingAmount: '',
    remainingUnit: '',
    modeName: 'TRAINING',
    modeId: 52,
  };
  expect(asSent(trainingBody({ ...startOfTraining(), trainerList: people }))).toEqual({
    ...empty,
    trainerList: [11, 12],
  });
  const stored = { id: 4, venueId: 7, perUnitCost: 0, trainerList: people };
  const opened = startOfTraining({ ...stored, fromDate: '2024-03-05T00:00:00', fromTime: '10:30:00' });
  expect(asSent(trainingBody(opened))).toEqual({
    ...empty,
    ...stored,
    fromDate: '2024-03-05',
    fromTime: '10:30',
  });
});

test('a batch lists its workers ahead of its support users', () => {
  const batch = {
    ...startOfBatch(),
    korvelUsers: people,
    supportUsers: [{ id: 0, trainerId: 3, roleId: 9 }],
  };
  expect(trainingBatch.body!(batch)).toMatchObject({
    districtId: 101,
    hierarchyTypeId: null,
    participantList: [
      [11, 6],
      [12, 6],
      [3, 9],
    ].map(([userId, roleId]) => ({ id: 0, userId, roleId })),
  });
});

test.each([
  [' ', '82', '22', ['venueName']],
  ['Hall', '180.1', '-91', ['longitude', 'latitude']],
  ['Hall', '1e2', 'north', ['longitude', 'latitude']],
  ['Hall', '-180', '22.10 ', []],
])('the venue "%s" at %s, %s', (venueName, longitude, latitude, wrong) => {
  const { messages } = check(
    venueForm,
    { ...about, given: { remember() {} } },
    { venueName, longitude, latitude },
  );
  expect(Object.keys(messages)).toEqual(wrong);
});

test('a venue is sent as typed, and with no invented type', () => {
  const typed = { venueName: 'Hall', longitude: '82.10', latitude: '-2' };
  const places = { stateId: 10, districtId: 101, blockId: null, blockTypeId: null, locationTypeId: null };
  expect(trainingVenue.body!(typed)).toEqual({ id: 0, ...typed, ...places });
});

test('what an allotted training lacks reads "N/A", but a Hindi name stays empty', () => {
  const row = {
    trainerList: ['A', '', 'C'].map((name) => ({ id: 0, trainerId: 1, name })),
    noofparticipant: 0,
  };
  const texts = (language: string) => textsOf(inPersonTable.columns, { language } as ListSituation)(row);
  expect(texts('en')).toEqual(['N/A', 'C, A', 'N/A', 'N/A', 'No', 'N/A', 'N/A', 'Pending', undefined]);
  expect(texts('hi')[0]).toBe('');
});

test('the day of a training reads as a day, however the server writes it', () => {
  const english = { language: 'en' } as ListSituation;
  const [, day] = textsOf(trainingTable.columns, english)({ fromDate: '2026-12-28T00:00:00' } as never);
  expect(day).toBe('28-12-2026');
  const online = textsOf(onlineTable.columns, english);
  const days = ['2026-12-28', '28 December', null].map((trngDate) => online({ trngDate } as never)[3]);
  expect(days).toEqual(['28-12-2026', '28 December', '-']);
});

test('a trainer is named, whichever of her names the server has sent', () => {
  const english = { language: 'en' } as ListSituation;
  for (const key of ['name', 'trainerName']) {
    const row = { id: 4, trainerList: [{ id: 1, trainerId: 3, [key]: 'Dr. Rao', trainerCode: 'TR7' }] };
    expect(textsOf(trainingTable.columns, english)(row)[5]).toBe('Dr. Rao');
    expect(textsOf(inPersonTable.columns, english)(row)[1]).toBe('Dr. Rao');
    expect(trainersWithCodes(row)).toBe('Dr. Rao-TR7');
  }
});

test.each([
  [4, 3, 'Approval already done by DAF.', 'Approval already done by BTT.'],
  [4, 4, 'Approval already done by BAF.', 'edit'],
  [12, 2, 'edit', 'edit'],
  [11, 8, 'Already Approved', 'Already Approved'],
])('role %d taps a delivery at level %d, and its arrow', (role, approvedLevelId, ...expected) => {
  const taps = [deliveryCards.taps, deliveryCards.arrowTaps!].map((table) =>
    tapFor(table, { approvedLevelId }, { role } as ListSituation),
  );
  expect(taps.map((tap) => tap?.say ?? tap?.open)).toEqual(expected);
});

test("a delivery's card hides the Aadhaar number", () => {
  const texts = textsOf(deliveryCards.columns, {} as ListSituation);
  expect(texts({ aadharNo: '234567890124' })).toContain('••••••••0124');
  expect(texts({ aadharNo: 'c2VjcmV0' })).toContain('••••••••••••');
});
