import type { UnknownAction } from '@reduxjs/toolkit';

import { loadLists } from './lists';

interface Place {
  stateId?: number | null;
  districtId?: number | null;
  blockId?: number | null;
  clusterId?: number | null;
  hscHwcId?: number | null;
  gpId?: number | null;
  villageId?: number | null;
  ulbId?: number | null;
  uchcId?: number | null;
  uphcId?: number | null;
  wardId?: number | null;
}

/** A village or ward that a worker looks after. */
export interface WorkerPlace extends Place {
  [field: string]: unknown;
}

/** The signed-in user, as the server described her at sign-in. */
export interface LoginData extends Place {
  id: number;
  userCode: string;
  name: string;
  roleId: number;
  roleName?: string;
  mobile?: string | number | null;
  /** 1 rural, 2 urban */
  locationTypeId?: number;
  blockTypeId?: number | null;
  hierarchyTypeId?: number | null;
  profileData?: { villageList?: WorkerPlace[] | null; [field: string]: unknown } | null;
  picUrl?: string | null;
  ashaCertificateUrl?: string | null;
  fitnessCertificateUrl?: string | null;
  [field: string]: unknown;
}

/** The worker for whom a supervisor acts. */
export interface Worker extends Place {
  userCode: string;
  id?: number;
  userId?: number;
  roleId?: number;
  name?: string;
  villageList?: WorkerPlace[] | null;
  [field: string]: unknown;
}

/** What one screen hands on to others. */
interface Choices {
  loginName: string;
  selectedKorvel: Worker;
  isDataEntry: boolean;
  korvelCount: number;
  profilePicPath: string;
  /** PLA meetings of past months were never entered; unknown until the server has said so. */
  isBackLogPLA: boolean;
  latestVisitNo: number;
  selectedFamily: Record<string, unknown>;
  korvelSathiSelected: Worker;
  additionalTasksData: readonly Record<string, unknown>[];
}

export type AuthState = Readonly<{ loginData?: LoginData; isLogout?: boolean } & Partial<Choices>>;

/** Each choice with the action that makes it. */
const choices = {
  saveLoginName: ['LOGIN_NAME', 'loginName'],
  saveSelectedKorvel: ['SELECTED_KORVEL', 'selectedKorvel'],
  saveIsDataEntry: ['IS_DATA_ENTRY', 'isDataEntry'],
  saveKorvelCount: ['KORVEL_COUNT', 'korvelCount'],
  saveProfilePicPath: ['PROFILE_PIC_PATH', 'profilePicPath'],
  saveIsBackLogPLA: ['IS_BACKLOG_PLA', 'isBackLogPLA'],
  saveLatestVisitNumber: ['LATEST_VISIT_NO', 'latestVisitNo'],
  saveSelectedFamily: ['SELECTED_FAMILY', 'selectedFamily'],
  saveKorvelSathi: ['KORVEL_SATHI_SELECTED', 'korvelSathiSelected'],
  saveAdditionalTasks: ['SELECTED_ATASKS', 'additionalTasksData'],
} as const satisfies Record<string, readonly [string, keyof Choices]>;

type Creators = {
  [Name in keyof typeof choices]: (payload?: Choices[(typeof choices)[Name][1]]) => {
    type: (typeof choices)[Name][0];
    payload?: unknown;
  };
};

const fields = new Map<string, keyof Choices>(Object.values(choices));

export const actions = {
  ...(Object.fromEntries(
    Object.entries(choices).map(([name, [type]]) => [name, (payload?: unknown) => ({ type, payload })]),
  ) as Creators),

  /** Puts the signed-in user into the store, and with her the reference lists of this phone. */
  doLoginActions: (loginData: LoginData) => (dispatch: (action: UnknownAction) => unknown) => {
    dispatch({ type: 'DO_LOGIN', payload: loginData });
    return loadLists()(dispatch);
  },

  /** Signs the user out of the state store: nothing that she saw or chose stays. */
  doLogoutActions: () => ({ type: 'DO_LOGOUT' }),
};

export function authReducer(state: AuthState = {}, { type, payload }: UnknownAction): AuthState {
  if (type === 'DO_LOGIN') return { ...state, loginData: payload as LoginData, isLogout: false };
  if (type === 'DO_LOGOUT') return { ...state, isLogout: true };
  const field = fields.get(type);
  return field ? { ...state, [field]: payload } : state;
}
