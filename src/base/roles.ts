// The roles of the programme, as the server numbers them.
export const RoleId = {
  BAF: 4,
  KORVEL_SATHI_RURAL: 5,
  KORVEL_RURAL: 6,
  ANM: 8,
  UCF: 11,
  KORVEL_URBAN: 12,
  KORVEL_SATHI_URBAN: 13,
} as const;

export const workerRoles = [RoleId.KORVEL_RURAL, RoleId.KORVEL_URBAN] as const;
export const korvelSathiRoles = [RoleId.KORVEL_SATHI_RURAL, RoleId.KORVEL_SATHI_URBAN] as const;
export const blockRoles = [RoleId.BAF, RoleId.UCF] as const;
export const supervisorRoles = [...korvelSathiRoles, ...blockRoles] as const;
export const urbanRoles: readonly number[] = [RoleId.UCF, RoleId.KORVEL_URBAN, RoleId.KORVEL_SATHI_URBAN];

// A profile may carry its role as a text.
const isAmong =
  (roles: readonly number[]) =>
  (roleId: unknown): boolean =>
    roles.includes(Number(roleId));
export const isKorvelSathi = isAmong(korvelSathiRoles);
export const isOfBlock = isAmong(blockRoles);
export const isSupervisor = isAmong(supervisorRoles);
export const isWorker = (roleId: number) => roleId === RoleId.KORVEL_RURAL || roleId === RoleId.KORVEL_URBAN;
