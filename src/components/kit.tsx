import { createContext, use } from 'react';

import { RoleId } from '@/base/roles';
import { text, useLanguage } from '@/base/texts';

import type { PickItem } from './pickers/items';

type Places = 'district' | 'block' | 'cluster' | 'village' | 'hscHwc';

/** The names of a person's places, in English and in Hindi. */
export type PlaceNames = { [Place in Places as `${Place}Name` | `${Place}NameHn`]?: string | null };

/** What the kit reads of the signed-in user. */
type KitUser = PlaceNames & {
  name?: string | null;
  userCode?: string | null;
  roleId?: number;
  roleName?: string | null;
  locationTypeId?: number | null;
  blockTypeId?: number | null;
};

/** A notice of the programme. */
export interface EventNotice {
  id: number;
  eventTitle?: string | null;
  eventDetails?: string | null;
  eventDate?: string | null;
  eventURL?: string | null;
}

/** The data and callbacks that the shell provides to the shared components. */
export type KitValues = {
  loginData?: KitUser;
  /** The worker for whom a supervisor acts. */
  worker?: { name?: string; userCode?: string };
  locationTypesList: readonly PickItem[];
  blockTypesList: readonly PickItem[];
  /** Absent until the first count has come. */
  notificationCount?: number;
  openNotifications: () => void;
  /** Shown under some headers while there is a network. */
  events?: readonly EventNotice[];
  openEvents?: () => void;
  /** Told of each press on the link of a notice. */
  onEventLink?: (eventId: number) => void;
  /** Asks the server for the clear number behind an encrypted one; gives none where that fails. */
  decryptAadhaar: (encodedData: string) => Promise<string | undefined>;
};

const KitContext = createContext<KitValues>({
  locationTypesList: [],
  blockTypesList: [],
  openNotifications: () => {},
  decryptAadhaar: async () => undefined,
});

/** Mounted once around the app's screens. Its value changes only when one of the values in it does. */
export const KitProvider = KitContext.Provider;

export const useKit = (): KitValues => use(KitContext);

const roleNames: Readonly<Partial<Record<number, string>>> = {
  [RoleId.BAF]: text('BAF'),
  [RoleId.KORVEL_SATHI_RURAL]: text('Korvel Sathi'),
  [RoleId.KORVEL_RURAL]: text('Korvel'),
  [RoleId.ANM]: text('ANM'),
  [RoleId.UCF]: text('UCF'),
  [RoleId.KORVEL_URBAN]: text('Korvel'),
  [RoleId.KORVEL_SATHI_URBAN]: text('Korvel Sathi'),
};

/** The user's role in the language of the screen: the server names it in English only. */
export function useRoleName(): string | undefined {
  const { language, t } = useLanguage();
  const { roleId = 0, roleName } = useKit().loginData ?? {};
  const known = roleNames[roleId];
  return language === 'hi' && known ? t(known) : (roleName ?? undefined);
}

/** A place's name in the language of the screen. */
export const placeIn = (
  language: string,
  names: PlaceNames | null | undefined,
  place: Places,
): string | null | undefined => names?.[`${place}Name${language === 'hi' ? 'Hn' : ''}`];
