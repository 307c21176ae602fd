// The real kinds and screens on a phone that is full. The server is played in the page, so that it takes a known time.
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { registerRootComponent } from 'expo';
import { useState, type ComponentType } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';

import { dataDownload, proceedToHome } from '@/download/records';
import { ECTrackingScreen } from '@/features/couples/ECTrackingScreen';
import { eligibleCouple } from '@/features/couples/couple';
import { ecTracking, startOfVisit } from '@/features/couples/visit';
import { FamilyFormsModuleListScreen } from '@/features/families/FamilyListScreen';
import { family } from '@/features/families/family';
import { kinds } from '@/features/kinds';
import { network } from '@/platform/network';
import type { AnyRecord } from '@/records/kinds';
import { refreshList } from '@/records/lists';
import { saveRecord } from '@/records/save';
import { saveUserId } from '@/server/session';
import { store, type LoginData } from '@/state';
import { startDataSource } from '@/store';
import { read } from '@/store/database';
import { DataUploadContainer } from '@/sync/DataUploadContainer';
import { uploadAll } from '@/sync/upload';

const counts = { statements: 0, rows: 0, requests: 0 };
export type Cost = typeof counts & { ms: number };

const server = { families: 0, delay: 0, visits: [] as AnyRecord[] };
const filler = 'x'.repeat(1800);
const times = <Item,>(count: number, make: (place: number) => Item) =>
  Array.from({ length: count }, (_, place) => make(place));
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** The server's answer: one couple and three visits a family, records of 2 KB, a tenth of the women pregnant. */
function answer(method: string, worker: number, body: AnyRecord): unknown {
  const of = (place: number) => {
    const id = worker * 10_000 + place + 1;
    const name = `परिवार ${place}`;
    return { id, familyMbrId: id, name, hofName: name, statusId: 13, approvedLevelId: 1, filler };
  };
  const isPregnant = (place: number) => place % 10 === 0;
  switch (method) {
    case 'getKorvelList':
      return times(20, (place) => ({ id: place + 1, userCode: String(place + 1), roleId: 6 }));
    case 'getFamilyListById':
      return times(server.families, of);
    case 'getEcListById':
      return times(server.families, (at) => ({ ...of(at), dob: '1999-01-02', isPregnant: isPregnant(at) }));
    case 'getEcTrackingListById':
      return times(server.families * 3, (place): AnyRecord => {
        const [at, visitNo] = [Math.floor(place / 3), (place % 3) + 1];
        const { id: ecId } = of(at);
        return {
          ...of(at),
          id: ecId * 3 + visitNo,
          ecId,
          visitNo,
          isPregnant: visitNo === 3 && isPregnant(at),
        };
      }).concat(server.visits);
    case 'saveEligibleCoupleTrackingReg':
      server.visits.push({ ...body, id: 9_000_000 + server.visits.length });
      return { visitNo: body.visitNo };
    default:
      return [];
  }
}

// A browser keeps six connections to one server.
const connections = times(6, () => Promise.resolve<unknown>(undefined));
const reach = globalThis.fetch;
globalThis.fetch = async (address, options) => {
  const url = new URL(String(address), location.href);
  if (!url.pathname.includes('/api/')) return reach(address, options);
  const line = (counts.requests += 1) % connections.length;
  await (connections[line] = connections[line]!.then(() => server.delay && pause(server.delay)));
  const body = JSON.parse(String(options?.body ?? '{}')) as AnyRecord;
  const data = answer(url.pathname.split('/').at(-1)!, Number(url.searchParams.get('userCode')), body);
  return new Response(JSON.stringify({ status: 'OK', data }));
};

let connected = true;
network.state = async () => ({ connected });

async function begin(roleId: number, families: number): Promise<LoginData> {
  server.families = families;
  await startDataSource();
  const sql = await read(async (connection) => connection);
  const { all, run } = sql;
  sql.run = (...given) => ((counts.statements += 1), run(...given));
  sql.all = async <Row,>(...given: Parameters<typeof all>) => {
    const rows = await all<Row>(...given);
    counts.statements += 1;
    counts.rows += rows.length;
    return rows;
  };
  const user = { userCode: roleId === 6 ? '1' : '99', roleId, locationTypeId: 1 } as LoginData;
  await saveUserId(JSON.stringify(user.userCode));
  store.dispatch({ type: 'DO_LOGIN', payload: user });
  return user;
}

async function cost(work: () => Promise<unknown>): Promise<Cost> {
  Object.assign(counts, { statements: 0, rows: 0, requests: 0 });
  const start = performance.now();
  await work();
  return { ...counts, ms: performance.now() - start };
}

/** Waits until the screens have read their records. */
async function atRest(): Promise<void> {
  for (let seen = -1; seen !== counts.statements; await read(async () => undefined)) {
    seen = counts.statements;
    await pause(500);
  }
}

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- each screen has parameters of its own
type Screen = ComponentType<any>;
const stage = { show: (_screen?: Screen) => {} };

const visitTo = (place: number) => ({
  ...startOfVisit(),
  ecId: 10_001 + place,
  visitNo: 4,
  visitDate: '2026-02-01',
  isPregnant: place % 10 === 1,
  remarks: filler,
});

const fullPhone = {
  /** Fills a worker's phone, which has no network from then on. */
  async fill(families: number) {
    await begin(6, families);
    for (const kind of [family, eligibleCouple, ecTracking]) await refreshList(kind);
    connected = false;
  },

  /** Measures from opening the family list to its first rows. */
  async firstRows(): Promise<Cost> {
    const spent = await cost(async () => {
      stage.show(FamilyFormsModuleListScreen);
      while (!document.body.textContent?.includes(`परिवार ${server.families - 1}`)) {
        await new Promise((drawn) => requestAnimationFrame(drawn));
      }
    });
    await atRest();
    stage.show();
    await pause(300);
    return spent;
  },

  /** Measures from "Save" to the message, with the form open. */
  async saveVisit(): Promise<Cost> {
    stage.show(ECTrackingScreen);
    await atRest();
    return cost(() => saveRecord(ecTracking, visitTo(1)));
  },

  /** Measures an upload, with Sync Data open. */
  async sync(waiting: number, delay: number): Promise<Cost> {
    for (let place = 0; place < waiting; place += 1) await saveRecord(ecTracking, visitTo(place));
    stage.show(DataUploadContainer);
    await atRest();
    connected = true;
    server.delay = delay;
    return cost(async () => {
      const { sent } = await uploadAll(kinds, '1');
      if (sent !== waiting) throw new Error(`${sent} of ${waiting} were sent`);
    });
  },

  /** Measures the download of a Korvel Sathi with 20 workers. */
  async signIn(families: number, delay: number): Promise<Cost> {
    const user = await begin(5, families);
    server.delay = delay;
    return cost(async () => {
      if (!(await dataDownload(user).run())) throw new Error('The download failed');
      await proceedToHome(user);
    });
  },
};

declare global {
  interface Window {
    fullPhone: typeof fullPhone;
  }
}
window.fullPhone = fullPhone;

const Stack = createNativeStackNavigator();
const Nothing = () => null;

function Stage() {
  const [Shown, setShown] = useState<Screen>(() => Nothing);
  Object.assign(stage, { show: (screen: Screen = Nothing) => setShown(() => screen) });
  return (
    <NavigationContainer>
      <Stack.Navigator screenOptions={{ headerShown: false }}>
        <Stack.Screen name="bench">{(props) => <Shown {...props} />}</Stack.Screen>
      </Stack.Navigator>
    </NavigationContainer>
  );
}

registerRootComponent(() => (
  <Provider store={store}>
    <SafeAreaProvider>
      <Stage />
    </SafeAreaProvider>
  </Provider>
));
