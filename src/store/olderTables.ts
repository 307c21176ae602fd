// The older tables of which the app still reads or writes something.
import {
  described,
  lists,
  profiles,
  recordsIn,
  records,
  searchable,
  some,
  summaries,
  type Json,
} from './jsonTable';

// Forms that stay on the phone

export const MaternalDeathReviewTable = described({
  table: 'MaternalDeathReview',
  columns: { sync_status: 'INT' },
});
export const ChildDeathReviewTable = described({
  table: 'Childdeathreview',
  columns: { sync_status: 'INT' },
});

// What waits in these is sent, too: see sync/olderRows.ts

export const MPRListTable = records('MPRRegistration', 'aadharNo', { noRows: 0, noChange: 0 });
export const KorvelProfileManagementTable = searchable('KorvelProfileManagement');
export class AnmProfileManageMentTable extends profiles('AnmProfileManageMent', { parsed: true }) {
  getIdAndName(_: object, name: string, code: string): Promise<Json[] | undefined> {
    return this.find(this.ownedBy(code, { name }), (rows) =>
      some(summaries(rows, 'id name userCode mobile')),
    );
  }
}

// Whole lists, one in a row

export const EcListTable = lists('EcListTable');
export const KorvelListTable = lists('KorvelListTable');
export class FamilyListTable extends lists('FamilyListTable') {
  /** The newest list of the name. */
  getFamilyId(_: object, name: string): Promise<Json | undefined> {
    return this.find({ name }, (rows) => recordsIn(rows).at(-1));
  }
}
