import { useNavigation } from '@react-navigation/native';
import { useEffect, useMemo, useState, type ComponentProps } from 'react';

import { AppOkAlert } from '@/base/alerts';
import { t, text } from '@/base/texts';
import { RecordForm } from '@/forms/RecordForm';
import { buttonByRole } from '@/forms/deciding';
import { endActing, useActing } from '@/records/acting';
import { refreshList } from '@/records/lists';
import type { Listed } from '@/records/rows';
import { saveRecord, type Editor } from '@/records/save';
import { backToApproval, openScreen, returnTo, type FormParams, type ScreenProps } from '@/routes';
import { isTurnedDown } from '@/server/api';
import { useAppSelector } from '@/state';
import { usePickList } from '@/state/pickLists';

import { hbncForm } from './hbncForm';
import { HouseBasedChildFormInitialValues, withDetails, type HbycReport } from './hbyc';
import { hbycForm } from './hbycForm';
import { hbnc, hbyc } from './kinds';
import { olderGridForm, olderRequest } from './olderGrid';
import { HouseBasedFormInitialValues, type HbncReport, type Report } from './report';

/** A supervisor who comes from her list of workers brings a profile along, not a report. */
const reportIn = <Rec extends object>(params?: FormParams<Rec>) =>
  params?.isNotKorvel ? undefined : params?.formData;

/** The number of the user's workers when the screen opened. */
const useKorvelCount = () => useState(useAppSelector(({ auth }) => auth.korvelCount ?? 0))[0];

type Props<Rec extends Report, Given> = ComponentProps<typeof RecordForm<Rec, Given>> & {
  toList: () => void;
};

/** The screen of both reports. A supervisor who opens one for approval, but may not decide on it, saves it again. */
function ReportScreen<Rec extends Report, Given>({ params, toList, ...props }: Props<Rec, Given>) {
  const navigation = useNavigation();
  const role = useActing().user?.roleId ?? 0;
  const decides = props.kind.decision?.roles?.includes(role);
  return (
    <RecordForm
      {...props}
      ofMonth
      params={{ ...params, formData: reportIn(params), approval: params?.approval && decides }}
      decision={{
        afterRefusal(reply) {
          if (isTurnedDown(reply)) navigation.goBack();
        },
      }}
      onSaved={params?.approval ? backToApproval : toList}
    />
  );
}

/** The monthly counts of newborn care. */
export function HouseBaseScreen({ route: { params } }: ScreenProps<'HouseBaseScreen'>) {
  const saveHbnc = async (values: HbncReport, editor: Editor, opened?: Listed<HbncReport>) => {
    const outcome = await saveRecord(hbnc, values, opened, editor);
    // The server may know a report of that month which this phone lacks, and refuse this one: the list brings it.
    if (outcome.state === 'refused') void refreshList(hbnc);
    return outcome;
  };
  const korvelCount = useKorvelCount();
  // A new report is the supervisor's own, not that of the worker whom she has picked.
  const isLeaving = !!useActing().worker && !reportIn(params);
  useEffect(() => {
    if (isLeaving) endActing();
  }, [isLeaving]);
  return isLeaving ? null : (
    <ReportScreen
      kind={hbnc}
      title={text('HBNC (Home Based New Born Care)')}
      form={hbncForm}
      params={params}
      start={(opened) => HouseBasedFormInitialValues(opened, korvelCount)}
      given={{ korvelCount }}
      save={saveHbnc}
      toList={() => returnTo('HbncFormsListPage', { formId: 8 })}
    />
  );
}

/** The older layout never marks a report as entered for another. */
const olderHbyc = {
  ...hbyc,
  own: true as const,
  body: (report: HbycReport) => ({ ...report, isWorkForOther: false, workForUserCode: null }),
};

function HbycScreen({ params, isOlder = false }: { params?: FormParams<HbycReport>; isOlder?: boolean }) {
  const role = useActing().user?.roleId ?? 0;
  const korvelCount = useKorvelCount();
  const questions = usePickList('hbycQuesList');
  const isMissing = questions.length === 0;
  useEffect(() => {
    if (isMissing)
      AppOkAlert(t('HBYC Questions List Not downloaded.'), () => openScreen('AllMastersDownloadContainer'));
  }, [isMissing]);

  const opened = reportIn(params);
  const isForApproval = !!params?.approval;
  const form = useMemo(
    () =>
      isOlder
        ? olderGridForm(questions, opened, { korvelCount, isForApproval })
        : hbycForm(questions, opened, isForApproval),
    [isOlder, questions, opened, korvelCount, isForApproval],
  );
  const kind = isOlder ? olderHbyc : hbyc;
  const ids = questions.map(({ id }) => Number(id));
  return (
    <ReportScreen
      kind={kind}
      title={text('HBYC (Home Based Care for Young Child)')}
      form={form}
      params={params}
      start={() => HouseBasedChildFormInitialValues(opened, isForApproval && !isOlder)}
      given={undefined}
      button={buttonByRole(role, !!opened)}
      save={(values, editor, row) =>
        saveRecord(kind, isOlder ? olderRequest(values, ids, opened) : withDetails(values, ids), row, editor)
      }
      toList={() => returnTo('HbycFormsListPage', { formId: 10 })}
    />
  );
}

/** The monthly counts of care for young children: thirteen questions in five age columns. */
export const HomeBasedChildScreen = ({ route }: ScreenProps<'HomeBasedChildScreen'>) => (
  <HbycScreen params={route.params} />
);

export const HomeBasedChildContainer = ({ route }: ScreenProps<'HomeBasedChildContainer'>) => (
  <HbycScreen params={route.params} isOlder />
);
