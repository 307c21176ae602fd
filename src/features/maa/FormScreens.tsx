import { useNavigation } from '@react-navigation/native';

import { AppOkAlert } from '@/base/alerts';
import { t, text } from '@/base/texts';
import { RecordForm } from '@/forms/RecordForm';
import { decidingInForm } from '@/forms/deciding';
import { useActing } from '@/records/acting';
import { useServerQuery } from '@/records/useServerQuery';
import type { FormParams, ScreenProps } from '@/routes';

import { maa } from './kinds';
import { quartersOf, registeredWomen, useNameLists } from './lookups';
import { newMeeting, openedMeeting, type Meeting, type Quarter } from './meeting';
import { meetingForm, type Given } from './meetingForm';

function MeetingForm({ params, quarter }: { params?: FormParams<Meeting>; quarter?: Quarter }) {
  const navigation = useNavigation();
  const role = Number(useActing().user?.roleId);
  const lists = useNameLists();
  const women = useServerQuery(registeredWomen(), { once: true });
  const opened = params?.formData;
  const leave = () => navigation.goBack();
  return (
    <RecordForm<Meeting, Given>
      {...decidingInForm(params?.approval, role)}
      kind={maa}
      title={text('MAA Program')}
      form={meetingForm}
      params={params}
      subject={quarter && `${quarter.fnYearId}/${quarter.id}`}
      start={(record) => (record ? openedMeeting(record, lists) : newMeeting(quarter))}
      given={{
        registered: women.answer,
        choosesQuarter: !quarter && !opened,
        opened,
        months: lists.months,
        quarters: quartersOf(lists),
        ofBothYears: lists.quarters,
      }}
      waitsFor={women}
      ofMonth
      // This alert follows the one with the server's own words.
      onSaved={({ state }) =>
        state === 'sent' ? AppOkAlert(t('Record inserted successfully'), leave) : leave()
      }
    />
  );
}

/** A new meeting: here `formData` is its quarter. */
export const MAAScreen = ({ route: { params } }: ScreenProps<'MAAScreen'>) => (
  <MeetingForm quarter={params?.formData} />
);

export const MAAScreenEdit = ({ route: { params } }: ScreenProps<'MAAScreenEdit'>) => (
  <MeetingForm params={params} />
);
