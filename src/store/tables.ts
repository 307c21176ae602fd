// The programme's older tables that nothing in this app reads or writes. Their classes stay for code outside it.
import { fnDecrypt } from '@/base/cipher';
import type { SqlConnection } from '@/platform/sqlite';

import {
  described,
  lists,
  records,
  recordsIn,
  searchable,
  some,
  summaries,
  type Description,
  type Json,
  type OlderRow,
  type Stored,
} from './jsonTable';
import { tableOf } from './rows';

export type { SqlResultSet } from './jsonTable';
export * from './olderTables';

const family = { aadharNo: 'TEXT', familyId: 'TEXT' };
const zero = { noRows: 0, noChange: 0 } as const;
const woman = 'femaleName regNo aadharNo religion religionHn caste casteHn mobNo';
const couple = `${woman} caseNo husbandName ecId=id dob isPregnant isMarried`;

export const BirthRegistrationTable = records('BirthRegistration', 'aadharNo');
export const PLARegistrationTable = records('PlaRegistration', 'aadharNo');
export const APRListTable = records('APRRegistration', 'aadharNo', { noRows: 0 });
export const AssessMentTable = records('AssessMent', 'aadharNo', { columns: family, ...zero, woman });
export const DeliveryDetailsFormTable = records('DeliveryDetailsForm', 'aadharNo', {
  columns: family,
  ...zero,
  woman,
});
export const ANCDetailsFormTable = records('ANCDetailsForm', 'aadharNo', { columns: family, ...zero, woman });
export const ChildVaccinationTable = records('ChildVaccination', 'childId', {
  columns: { childId: 'INTEGER' },
  parsed: true,
});
export const DeathRegistrationTable = records('DeathRegistration', 'uniqueId', {
  columns: { uniqueId: 'INTEGER' },
});
export const IncentivesRegistrationTable = records('IncentivesRegistration', 'uniqueId', {
  columns: { uniqueId: 'INTEGER' },
});

export class EligibleCoupleTable extends records('EligibleCouple', 'aadharNo', {
  columns: { ...family, dob: 'TEXT', isPregnant: 'BOOLEAN' },
  ...zero,
  woman: couple,
}) {
  getEcDobId(_: object, name: string, aadharNo: number | string): Promise<Stored | undefined> {
    return this.find({ name, aadharNo }, ([row]) => row);
  }
}

export class EligibleCoupleTrackingTable extends records('EligibleCoupleTracking', 'aadharNo', {
  columns: family,
  ...zero,
  woman: `${woman} familyId=familyMbrId`,
}) {
  /** A woman has many visits: each is known by its own id, not by her Aadhaar number. */
  override insert(_: object, row: OlderRow & { json: string }) {
    return super.insert(_, { ...row, aadharNo: recordsIn([row])[0]?.id || row.aadharNo });
  }
}

export class CommonPregnantTable extends records('CommonPregnant', 'ecId', {
  columns: { ...family, ecId: 'TEXT', dob: 'TEXT' },
  ...zero,
}) {
  override getEcId(_: object, name: string, familyId: number | string) {
    return this.find({ name, familyId }, (rows) => some(summaries(rows, couple, ['aadharNo', 'dob'])));
  }
}

export class PregnantWomenRegistrationTable extends records('PregnantWomenRegistration', 'uniqueId', {
  columns: { uniqueId: 'INTEGER' },
}) {
  getAllByCode(_: object, name: string, code: string): Promise<Json[] | undefined> {
    const fields = `pwId=id familyId=familyMbrId femaleName aadharNo religion religionHn caste casteHn mobNo
      eddDate ecId regNO=regNo caseNo visitDate lmpDate`.split(/\s+/);
    return this.find(this.ownedBy(code, { name }), (rows) => some(summaries(rows, fields.join(' '))));
  }
}

export class FamilyRegistrationTable extends records('FamilyRegistration', 'familyId', {
  columns: { familyId: 'TEXT', aadharNo: 'INT UNIQUE' },
  parsed: true,
  resultSet: true,
  noRows: 0,
}) {
  getFamilyId(_: object, name: string, code: string): Promise<Json[] | undefined> {
    const fields = 'familyId caste=casteId religion=religionId name tolaName villageIds=villageId';
    return this.find(this.ownedBy(code, { name }), (rows) => some(summaries(rows, fields, ['familyId'])));
  }
}

/** How far approvals have come. Its rows are no records to send: a change leaves their state alone. */
export class ApprovalStatusTable extends records('ApprovalStatusTable', 'id', { columns: {}, adds: true }) {
  override updateById(_: object, { name, id, korvelCode, json, updatedOn }: OlderRow) {
    return super.updateById(_, { name, id, korvelCode, json, updatedOn, sync_status: undefined });
  }

  getFamilyId(_: object, name: string): Promise<unknown[] | undefined> {
    return this.find({ name }, (rows) => some(recordsIn(rows).map(({ familyId }) => familyId)));
  }
}

/** Calls of the server, filed by hand while a fault is looked for: the app itself writes none. */
export class ApiStatusTable extends described({
  table: 'ApiStatusTable',
  columns: { url: 'TEXT', payload: 'TEXT', response: 'TEXT' },
  adds: true,
}) {
  /** Address, request and reply of each call, one after the other. */
  override get(_: object, name: string): Promise<unknown[] | undefined> {
    const parts = ({ url, payload, response }: Stored) => [url, payload, response];
    return this.find({ name }, (rows) =>
      some(rows.flatMap(parts).map((part) => JSON.parse(String(part ?? null)) as unknown)),
    );
  }

  override async getRowCount(_: object, name: string): Promise<number> {
    return (await super.getRowCount(_, name)) ?? 0;
  }
}

const forms = (table: string, more?: Partial<Description>) =>
  described({
    table,
    columns: { sync_status: 'INT', code: 'TEXT', formId: 'INT' },
    owner: 'code',
    key: ['formId'],
    adds: true,
    shared: true,
    noRows: 0,
    ...more,
  });
export const Homebasedchild = forms('Homebasedchildtable', { noChange: 0 });
export const HomeBasedNewBornTable = forms('HomeBasedNewBorn');

export const VHSNCProfileManageMentTable = searchable('VHSNCProfileManageMent');

/** Reference lists. Those that the app downloads lie in the tables of the repositories, and are answered from there. */
export class MasterTable extends described({
  table: 'MasterTable',
  columns: { sync_status: 'INT' },
  key: [],
  parsed: true,
  resultSet: true,
}) {
  /** The whole list. */
  override async get(_: object, name: string): Promise<unknown[] | undefined> {
    return this.find({ name }, ([row]) => (row ? (recordsIn([row])[0] as unknown as unknown[]) : undefined));
  }

  async getDataById(_: object, name: string, id: number | string): Promise<Json | undefined> {
    const items = (await this.get(_, name)) as Json[] | undefined;
    return items?.find((item) => String(item.id) === String(id));
  }

  protected override async rowsFor(sql: SqlConnection, where: Json): Promise<Stored[]> {
    const own = await super.rowsFor(sql, where);
    if (own.length > 0) return own;
    const tables = (['Master', 'MasterVillage', 'MasterVillageBAF'] as const).map(tableOf);
    return sql.all(
      tables.map((table) => `SELECT id, name, json FROM ${table} WHERE name = ?`).join(' UNION ALL '),
      tables.map(() => String(where.name)),
    );
  }
}

export const BirthListTable = lists('BirthListTable');
export const CVListTable = lists('CVListTable');
export const DeathListTable = lists('DeathListTable');

/** The signed-in user's record, encrypted. */
export class LoginTable extends described({
  table: 'LoginTable',
  columns: { code: 'TEXT' },
  key: ['code'],
  resultSet: true,
}) {
  override get(_: object, name: string): Promise<unknown[] | undefined> {
    return this.find({ name }, (rows) => {
      const newest = rows.at(-1);
      return newest && (newest.json === null ? [] : [JSON.parse(fnDecrypt(newest.json))]);
    });
  }

  override getRowCount(_: object, name: string) {
    return this.find({ name }, (rows) => rows.length);
  }
}
