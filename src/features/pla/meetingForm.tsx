import { View } from 'react-native';

import { DateHelper } from '@/base/dates';
import { text, useLanguage } from '@/base/texts';
import { sameId, type PickItem } from '@/components/pickers/items';
import { isNotWhole } from '@/forms/bounds';
import { rows } from '@/forms/builders';
import { alertIf, alertIfEmpty, alertIfWrong, isEmpty } from '@/forms/check';
import { reasonOnBehalf } from '@/forms/commonFields';
import type { Field, FormDeclaration, Situation } from '@/forms/declaration';
import { useFormHand, useOpenForm } from '@/forms/useFormHand';
import { isSupervisor, RoleId } from '@/records/chain';
import { defineQuery, itemsFrom } from '@/records/queries';
import { api } from '@/server/api';

import { NumericInputWithButtons } from './NumericInputWithButtons';
import { NAMED_ONLY, Provider, withTotals, type Count, type Meeting, type ProviderEntry } from './meeting';

export interface MeetingGiven {
  meetingNames: readonly (PickItem & { mtypeId?: unknown })[];
  anms: readonly PickItem[];
  sevikas: readonly PickItem[];
  /** The kinds of service providers that the phone knows, in the server's order. */
  providers: readonly PickItem[];
}

type At = Situation<Meeting, MeetingGiven>;

/** A provider is named by its place in the server's list. */
export const byPlace = (providers: readonly PickItem[]): PickItem[] =>
  providers.map((item, place) => ({ ...item, id: place + 1 }));

const serviceProvider = defineQuery(
  async () => byPlace(await itemsFrom(api.master.getServiceProviders(), 'providerName')),
  { own: true },
);

/** The field of a count, and the check that it is a whole number. */
function count(name: Count, label: string) {
  function Counted() {
    const { t } = useLanguage();
    const { values, mode, set } = useFormHand<Meeting>();
    const { form } = useOpenForm();
    return (
      <View style={wide} ref={(view) => void (view && form.views.set(name, view))}>
        <NumericInputWithButtons
          label={t(label)}
          value={values[name] ?? 0}
          setValue={(value) => set(withTotals(values, { [name]: value }))}
          disabled={mode === 'view' || mode === 'approve'}
        />
      </View>
    );
  }
  const field: Field<Meeting, MeetingGiven> = { kind: 'own', part: Counted };
  const isWhole = alertIf<Meeting, MeetingGiven>(
    name,
    ({ values }) => isNotWhole(values[name]),
    text('Please enter a whole number'),
  );
  return { field, isWhole };
}

const counts = [
  count('adosGirl_10_19', text('Adolescent girls (10 to 19 years)')),
  count('pwomenCounts', text('Women')),
  count('mother3yrChild', text('Mothers')),
  count('menCounts', text('Men')),
  count('scCounts', text('SC participants')),
  count('stCounts', text('ST participants')),
  count('othersCounts', text('Other participants')),
  count('totalWomen', text('Total women')),
  count('totalParticipant', text('Total participants')),
];

const providedBy =
  (kind: number) =>
  ({ values }: At) =>
    values.spId === kind;
const blankRow = (): ProviderEntry => ({ spId: Provider.Others, spName: '', spDesig: '' });
const MOST_OTHERS = 3;
const wide = { width: '100%' } as const;

/** The ANM's id. A worker's profile has only the name of hers: her id is then looked up among those on the phone. */
export const anmIdAmong = (anms: readonly PickItem[], { anmId, anmName }: Meeting) =>
  anmId === NAMED_ONLY ? Number(anms.find(({ label }) => label === anmName)?.id ?? anmId) : anmId;

const needed = (name: keyof Meeting & string, message: string, roles?: readonly number[]) =>
  alertIf<Meeting, MeetingGiven>(
    name,
    ({ values, role }) => (!roles || roles.includes(role)) && isEmpty(values[name]),
    message,
  );

export const meetingForm: FormDeclaration<Meeting, MeetingGiven> = {
  name: 'plaMeeting',
  fields: [
    { kind: 'shown', name: 'meetingNo', label: text('Meeting Number'), half: true },
    {
      kind: 'shown',
      name: 'scheduledDate',
      label: text('Scheduled Date'),
      half: true,
      reads: ({ values }) => DateHelper.formatToOnlyDate(values.scheduledDate),
    },
    {
      kind: 'date',
      name: 'meetingDate',
      label: text('Meeting Date'),
      required: text('Please Enter Meeting Date'),
      to: () => new Date(),
    },
    {
      kind: 'choice',
      name: 'mtypeId',
      label: text('Meeting Type'),
      required: text('Please Select Meeting Type'),
      items: 'meetingTypesList',
      clears: ['mtitleId', 'meetingName'],
    },
    {
      kind: 'choice',
      name: 'mtitleId',
      label: text('Meeting Name'),
      required: text('Please Select Meeting Name'),
      items: ({ values, given }) =>
        given.meetingNames.filter(({ mtypeId }) => !mtypeId || sameId(Number(mtypeId), values.mtypeId)),
      fill: ({ label }) => ({ meetingName: label }),
    },
    ...counts.map(({ field }) => field),
    {
      kind: 'choice',
      name: 'spId',
      label: text('Other Service Providers Participated'),
      star: true,
      placeholder: text('Please select Other Service Providers Participated'),
      items: ({ given }) => given.providers,
      query: ({ given }) => given.providers.length === 0 && serviceProvider(),
      onChange: ({ values, values: { spId, otherServiceProviders = [] }, given, set }) =>
        set({
          ...(spId === Provider.Anm && { anmId: anmIdAmong(given.anms, values) }),
          otherServiceProviders:
            spId === Provider.Others ? [...otherServiceProviders, blankRow()].slice(0, MOST_OTHERS) : [],
        }),
    },
    {
      kind: 'choice',
      name: 'awcSevikaName',
      label: text('AWC (Anganwadi Sevika) Name'),
      star: true,
      placeholder: text('Select AWC (Anganwadi Sevika) Name'),
      show: providedBy(Provider.Anganwadi),
      items: ({ given }) => given.sevikas,
    },
    {
      kind: 'choice',
      name: 'anmId',
      label: ({ mode }) => (mode === 'approve' ? text('ANM Name') : text('Anm Name')),
      star: true,
      placeholder: text('Select Anm Name'),
      show: (at) => providedBy(Provider.Anm)(at) && at.given.anms.length > 0,
      items: ({ given }) => given.anms,
      fill: ({ label }) => ({ anmName: label }),
    },
    rows<Meeting, ProviderEntry, MeetingGiven>({
      name: 'otherServiceProviders',
      label: '',
      rowTitle: text('Service Provider'),
      show: providedBy(Provider.Others),
      most: MOST_OTHERS,
      newRow: blankRow,
      fields: [
        { kind: 'text', name: 'spName', label: text('Name'), maxLength: 30 },
        { kind: 'text', name: 'spDesig', label: text('Designation'), star: true },
      ],
    }),
    {
      ...reasonOnBehalf,
      required: undefined,
      star: true,
      show: ({ mode, role }) => mode !== 'approve' && isSupervisor(role),
    },
  ],
  checks: [
    ...counts.map(({ isWhole }) => isWhole),
    alertIfEmpty('otherServiceProviders', text('Please add atleast one other service provider')),
    alertIfEmpty('awcSevikaName', text('Please select anganwadi')),
    alertIf(
      'spId',
      (at) => providedBy(Provider.Anm)(at) && isEmpty(at.values.anmName),
      text('Please select ANM'),
    ),
    needed('stateId', text('Unable to submit contact admin-state')),
    needed('districtId', text('Unable to submit contact admin-district')),
    needed('blockId', text('Unable to submit contact admin-blockId')),
    needed('clusterId', text('Unable to submit contact admin-cluster')),
    needed('blockTypeId', text('Unable to submit contact admin-btype')),
    needed('locationTypeId', text('Unable to submit contact admin-ltypeid')),
    needed('villageId', text('Unable to submit contact admin-villageid'), [
      RoleId.KORVEL_RURAL,
      RoleId.KORVEL_SATHI_RURAL,
    ]),
    alertIfWrong('meetingDate', 'mtypeId', 'mtitleId'),
    needed('adosGirl_10_19', text('Please Enter adolscent girl count')),
    needed('pwomenCounts', text('Please Enter women count')),
    needed('mother3yrChild', text('Please enter mother count')),
    needed('menCounts', text('Please enter men count')),
    needed('wardId', text('Unable to submit contact admin-wardid'), [
      RoleId.KORVEL_URBAN,
      RoleId.UCF,
      RoleId.KORVEL_SATHI_URBAN,
    ]),
    needed('othersCounts', text('Please enter others count')),
    needed('scCounts', text('Please enter sc count')),
    needed('stCounts', text('Please enter st count')),
  ],
};
