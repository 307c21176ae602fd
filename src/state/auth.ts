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
interface WorkerPlace extends Place {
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
  /** The server names her health centre under this key, too. */
  hscHWCId?: number | null;
  profileData?: { userId?: number; villageList?: WorkerPlace[] | null; [field: string]: unknown } | null;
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
  selectedFamily: Record<string, unknown>;
  korvelSathiSelected: Worker;

  // From here on nothing in the app sets or reads them.
  latestVisitNo: number;
  additionalTasksData: readonly Record<string, unknown>[];
  storedToken: unknown;
  dataDownloadedOffline: unknown;
  allServicesStatus: unknown;
  hbycRes: unknown;
  korvelYear: unknown;
  korvelMonth: unknown;
  korvelState: unknown;
  korvelDis: unknown;
  korvelBlk: unknown;
  korvelCluster: unknown;
  korvelHsc: unknown;
  korvelGp: unknown;
  korvelVillage: unknown;
  korvelBlkType: unknown;
  korvelLocType: unknown;
}

/** Action types that have no creator, each with the field that it sets. Nothing in the app sends or reads them. */
const flags = {
  ATTENDANCE_FLAG: 'attendanceFlag',
  SLOTS_FLAG: 'slotFlag',
  APPOINTMENTS_FLAG: 'appointmentFlag',
  SUPPORT_FLAG: 'supportFlag',
  MISSED_CALL: 'missedCallFlag',
  AUDIO_CONSENT_FLAG: 'audioConsentFlag',
  IS_QUEUE: 'isQueueData',
  ENABLE_KIN_REG: 'isEnablwKinReg',
  ENABLE_ID_PROOF: 'isEnableIdProof',
  ENABLE_PROFILE_PIC: 'isEnabledProfilePic',
  AGENT_ID: 'agentId',
  VIDEO_CALL: 'videoCall',
  FOLLOW_PATIENT: 'followPatient',
  TARGET_DOCTOR: 'targetDoctor',
  PATIENT_SELECTED: 'patientSelected',
  PATIENT_ID_SELECTED: 'patientIdSelected',
  FINAL_INTERACTION_ID: 'finalInteractionId',
  DISTANCE: 'dis',
  REFERRED_DOCID: 'referredDoctorId',
  CONSENT_FORM_DATA: 'consentFormData',
  LAB_PREFFERED: 'labPrefferedflag',
  PHARMACY_PREFFERED: 'ispharmacyprefered',
  PROVISIONAL_DIAGNOSIS: 'provisionaldiagnosisFlag',
  TYPE_OF_CONSULATITION: 'typeofconsulatationFlag',
} as const;

type Flag = (typeof flags)[keyof typeof flags] | 'interactionId' | 'interactionData';

type AuthState = Readonly<
  { loginData?: LoginData; isLogout?: boolean } & Partial<Choices & Record<Flag, unknown>>
>;

/** Each choice with the action that makes it. */
const choices = {
  saveLoginName: ['LOGIN_NAME', 'loginName'],
  saveSelectedKorvel: ['SELECTED_KORVEL', 'selectedKorvel'],
  saveIsDataEntry: ['IS_DATA_ENTRY', 'isDataEntry'],
  saveKorvelCount: ['KORVEL_COUNT', 'korvelCount'],
  saveProfilePicPath: ['PROFILE_PIC_PATH', 'profilePicPath'],
  saveIsBackLogPLA: ['IS_BACKLOG_PLA', 'isBackLogPLA'],
  saveSelectedFamily: ['SELECTED_FAMILY', 'selectedFamily'],
  saveKorvelSathi: ['KORVEL_SATHI_SELECTED', 'korvelSathiSelected'],

  // From here on nothing has a caller in the app. It stays for code outside it.
  saveLatestVisitNumber: ['LATEST_VISIT_NO', 'latestVisitNo'],
  saveAdditionalTasks: ['SELECTED_ATASKS', 'additionalTasksData'],
  storeJwtToken: ['DO_JWT', 'storedToken'],
  doDataDownloaded: ['DATA_DOWNLOAD_OFFLINE', 'dataDownloadedOffline'],
  saveAllStatusData: ['ALL_SERVICES_DATA', 'allServicesStatus'],
  saveHbycResponse: ['HBYC_RES', 'hbycRes'],
  saveKorvelYear: ['KORVEL_YEAR', 'korvelYear'],
  saveKorvelMonth: ['KORVEL_MONTH', 'korvelMonth'],
  saveKorvelState: ['KORVEL_STATE', 'korvelState'],
  saveKorvelDist: ['KORVEL_DIST', 'korvelDis'],
  saveKorvelBlk: ['KORVEL_BLK', 'korvelBlk'],
  saveKorvelCluster: ['KORVEL_CLUSTER', 'korvelCluster'],
  saveKorvelHsc: ['KORVEL_HSC', 'korvelHsc'],
  saveKorvelGp: ['KORVEL_GP', 'korvelGp'],
  saveKorvelVillage: ['KORVEL_VILLAGE', 'korvelVillage'],
  saveKorvelBlkType: ['KORVEL_BLK_TYPE', 'korvelBlkType'],
  saveKorvelLocType: ['KORVEL_LOC_TYPE', 'korvelLocType'],
} as const satisfies Record<string, readonly [string, keyof Choices]>;

type Creators = {
  [Name in keyof typeof choices]: (payload?: Choices[(typeof choices)[Name][1]]) => {
    type: (typeof choices)[Name][0];
    payload?: unknown;
  };
};

const fields = new Map<string, keyof AuthState>([...Object.values(choices), ...Object.entries(flags)]);

const otherTypes = ['DO_LOGIN', 'DO_LOGOUT', 'USER_INFO', 'PATIENT_INTERACTION_ID'] as const;
type TypeName = (typeof choices)[keyof typeof choices][0] | keyof typeof flags | (typeof otherTypes)[number];

/** Every action type of this slice by its name. */
export const actionTypes = {
  ...(Object.fromEntries([...fields.keys(), ...otherTypes].map((type) => [type, type])) as {
    [Name in TypeName]: Name;
  }),
  CLEAR_STORE: 'CLEARSTORE',
} as const;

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

  // No reducer handles `clearStore` and `saveUserInfo`: they stay for code outside the app.
  clearStore: () => ({ type: actionTypes.CLEAR_STORE }),
  saveUserInfo: (payload?: unknown) => ({ type: actionTypes.USER_INFO, payload }),
};

const start: AuthState = { isEnablwKinReg: true, isEnableIdProof: true, isEnabledProfilePic: true };

export function authReducer(state: AuthState = start, { type, payload }: UnknownAction): AuthState {
  if (type === 'DO_LOGIN') return { ...state, loginData: payload as LoginData, isLogout: false };
  if (type === 'DO_LOGOUT') return { ...state, isLogout: true };
  if (type === 'PATIENT_INTERACTION_ID') {
    const interactionId = (payload as { patient_interaction_id?: unknown } | undefined)
      ?.patient_interaction_id;
    return { ...state, interactionData: payload, interactionId: interactionId || undefined };
  }
  const field = fields.get(type);
  return field ? { ...state, [field]: payload } : state;
}
