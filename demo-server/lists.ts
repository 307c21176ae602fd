import type { Fields, Value } from './store';

/** The answers to methods that ask for a list and say no more, by the method's name. */
export type Lists = Record<string, Value | (() => Value)>;
/** Lists that depend on one value of the call. */
export type ListsByValue = Record<string, (value: number) => Value>;

const valueOf = (text: string): Value => {
  if (text === '') return null;
  if (text === 'true' || text === 'false') return text === 'true';
  return /^\d+$/.test(text) ? Number(text) : text;
};

/**
 * A list written as lines, its columns divided by "|". Where no column is an id, the lines are numbered.
 * An entry that has a Hindi name is also a choice of a pick list: it carries both names as its labels.
 */
export function table(columns: string, lines: string): Fields[] {
  const names = columns.split(' ');
  const hindi = names.findIndex((name) => name.endsWith('Hn'));
  return lines
    .trim()
    .split('\n')
    .map((line, index) => {
      const values = line.split('|').map((text) => valueOf(text.trim()));
      const id = names.some((name) => name.toLowerCase() === 'id') ? {} : { id: index + 1 };
      const labels = hindi > 0 ? { label: values[hindi - 1], labelHindi: values[hindi] } : {};
      return { ...id, ...Object.fromEntries(names.map((name, at) => [name, values[at] ?? null])), ...labels };
    });
}

/** A list in both languages, under the names that its readers use. */
export const both = (name: string, lines: string) => table(`${name} ${name}Hn`, lines);

// Years are numbered from 2021, so that a year's id does not change from one year to the next.
const firstYear = 2021;
export const yearId = (year: number) => year - firstYear + 1;
/** The calendar year in which the financial year of a date begins. */
export const financialYearOf = (date: Date) => date.getFullYear() - (date.getMonth() < 3 ? 1 : 0);

export const months = both(
  'monthName',
  `January | जनवरी
  February | फ़रवरी
  March | मार्च
  April | अप्रैल
  May | मई
  June | जून
  July | जुलाई
  August | अगस्त
  September | सितंबर
  October | अक्टूबर
  November | नवंबर
  December | दिसंबर`,
).map((month): Fields => ({ ...month, monthId: month.id }));

export const financialYears = (): Fields[] => {
  const years = yearId(financialYearOf(new Date()));
  return Array.from({ length: years }, (_, index) => {
    const year = firstYear + index;
    const financialYear = `${year}-${String(year + 1).slice(2)}`;
    return { id: index + 1, financialYear, financialYearHn: financialYear, year };
  });
};

export const quarterNames = table(
  'quarterName quarterNameHn duration durationHn durationshortName from',
  `Quarter 1 | क्वार्टर 1 | April to June | अप्रैल से जून | Apr-Jun | 4
  Quarter 2 | क्वार्टर 2 | July to September | जुलाई से सितंबर | Jul-Sep | 7
  Quarter 3 | क्वार्टर 3 | October to December | अक्टूबर से दिसंबर | Oct-Dec | 10
  Quarter 4 | क्वार्टर 4 | January to March | जनवरी से मार्च | Jan-Mar | 1`,
);

/** The quarters of a financial year; those that have begun are open. */
export const quarters = (year: number): Fields[] =>
  quarterNames.map((quarter) => {
    const starts = new Date(quarter.id === 4 ? year + 1 : year, Number(quarter.from) - 1, 1);
    return {
      ...quarter,
      Id: quarter.id,
      quarterId: quarter.id,
      fnyearId: yearId(year),
      year,
      financialYear: `${year}-${String(year + 1).slice(2)}`,
      isActive: starts <= new Date(),
    };
  });

export const formStatuses = table(
  'id formStatus formStatusHn',
  `3 | Planned | योजना में
  5 | Rejected | नामंज़ूर
  13 | Pending | बाकी
  14 | Approved | मंज़ूर
  19 | Resolved | हल हो गई`,
);

export const approvalStates = table(
  'id approvalState approvalStateHn',
  `1 | Pending at Korvel Sathi | कोरवेल साथी के पास बाकी
  2 | Approved by Korvel Sathi | कोरवेल साथी ने मंज़ूर किया
  3 | Approved by BAF | बीएएफ ने मंज़ूर किया
  4 | Approved by DPC | डीपीसी ने मंज़ूर किया
  5 | Approved by DAF | डीएएफ ने मंज़ूर किया
  6 | Pending at ANM | एएनएम के पास बाकी
  7 | Approved by ANM/CHO | एएनएम/सीएचओ ने मंज़ूर किया
  8 | Approved | मंज़ूर
  9 | Rejected by Korvel Sathi | कोरवेल साथी ने नामंज़ूर किया
  10 | Rejected by BAF | बीएएफ ने नामंज़ूर किया
  11 | Rejected by DPC | डीपीसी ने नामंज़ूर किया
  12 | Rejected by STT | एसटीटी ने नामंज़ूर किया
  13 | Rejected by State | राज्य ने नामंज़ूर किया
  15 | Rejected by ANM | एएनएम ने नामंज़ूर किया
  16 | Pending at UCF | यूसीएफ के पास बाकी
  17 | Rejected by UCF | यूसीएफ ने नामंज़ूर किया
  18 | Not filled | नहीं भरा गया`,
);

export const genders = both('genderType', 'Male | पुरुष\nFemale | महिला\nTransgender | ट्रांसजेंडर');

const blockTypes = table(
  'blockType blockTypeHn locationTypeId',
  `Rural block | ग्रामीण ब्लॉक | 1
  Urban body | नगर निकाय | 2`,
);

export const castes = both(
  'casteName',
  `Scheduled Tribe | अनुसूचित जनजाति
  Scheduled Caste | अनुसूचित जाति
  Other Backward Class | अन्य पिछड़ा वर्ग
  General | सामान्य`,
);

export const religions = both(
  'religion',
  'Hindu | हिंदू\nMuslim | मुस्लिम\nChristian | ईसाई\nSikh | सिख\nBuddhist | बौद्ध\nJain | जैन\nOther | अन्य',
);

const disabilities = both(
  'disabilityType',
  `Blindness | दिखाई नहीं देता
  Low vision | कम दिखना
  Hearing impairment | सुनने में परेशानी
  Speech impairment | बोलने में परेशानी
  Locomotor disability | चलने-फिरने में परेशानी
  Intellectual disability | समझने में परेशानी
  Multiple disabilities | एक से ज़्यादा परेशानी`,
);

/** The lists that several features read. */
export const referenceLists: Lists = {
  getCastes: castes,
  getReligions: religions,
  getDisabilities: disabilities,
  getFinancialYear: financialYears,
  getAllMonths: months,
  getAllFormApprovalStatus: formStatuses,
  getAllApprovalStatus: formStatuses,
  getAllServiceApprovalStatus: approvalStates,
  getAllServiceApprovalData: approvalStates,
  getBlockTypes: blockTypes,
  getLocationTypes: both('locationType', 'Rural | ग्रामीण\nUrban | शहरी'),
  getAllMastergenders: genders,
};

export const listsByValue: ListsByValue = {
  getBlockTypesForBoth: (type) => blockTypes.filter((one) => one.locationTypeId === type),
};

export const hierarchies = both(
  'hierarchyName',
  'Cluster | क्लस्टर\nHSC/HWC | एचएससी/एचडब्ल्यूसी\nWard | वार्ड\nUrban local body | नगर निकाय',
).map((one, index): Fields => ({ ...one, id: [5, 6, 10, 12][index] }));
