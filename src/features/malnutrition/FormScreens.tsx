import { useMemo } from 'react';

import { t, text } from '@/base/texts';
import { AnswerLine } from '@/components/frames/AnswerLine';
import { RecordForm } from '@/forms/RecordForm';
import { buttonByRole, decidingInForm } from '@/forms/deciding';
import { useActing } from '@/records/acting';
import { isSupervisor } from '@/records/chain';
import { saveRecord } from '@/records/save';
import { useServerQuery } from '@/records/useServerQuery';
import { returnTo, type FormParams, type ScreenProps } from '@/routes';
import { dataOf, type ApiReply } from '@/server/api';

import { caseForm } from './caseForm';
import { mtc, referral } from './kinds';
import { casesOf } from './lookups';
import { referralForm } from './referralForm';
import type { Given } from './sections';
import { afterCase, newReferral, openedCase, withAllKeys, type Case, type CaseValues } from './treatment';

const backToCases = () => returnTo('MTCListFormPage', { formId: 43 });

/** What both forms hand to their `RecordForm`. */
function useCaseForm(params: FormParams<Case> | undefined, listed = params?.formData) {
  const role = Number(useActing().user?.roleId);
  const approval = !!params?.approval;
  const opened = useMemo(() => listed && { ...listed, ...withAllKeys(listed) }, [listed]);
  return {
    role,
    opened,
    approval,
    shared: {
      ...decidingInForm(approval, role),
      params: { ...params, formData: opened as CaseValues | undefined },
      onSaved: backToCases,
    },
    open: (record: Case) => openedCase(record, approval && isSupervisor(role)),
  };
}

function decidedWithId(approved: boolean, reply: ApiReply): string {
  const id = dataOf<Case>(reply)?.id;
  const message = approved ? t('Record approved successfully') : t('Record rejected successfully');
  return id ? `Id :${id}\n${message}` : message;
}

/** The referral of one child, with the admission. */
export function MTCScreen({ route: { params } }: ScreenProps<'MTCScreen'>) {
  const { role, opened, approval, shared, open } = useCaseForm(params);
  const child = opened ? undefined : params?.item;
  // The form opens before the child's cases come: the list has just requested them, and the network may be gone.
  const cases = useServerQuery(child && casesOf(Number(child.id)), { once: true });
  const latest = cases.answer?.[cases.answer.length - 1];
  const stage = Number(opened?.id) ? opened : latest;
  return (
    <RecordForm<CaseValues, Given>
      {...shared}
      kind={referral}
      title={text('MTC Referral')}
      form={referralForm}
      subject={child?.id ?? undefined}
      start={(record) => (record ? open(record) : newReferral(child))}
      given={{ approval, isAdmitted: !!stage?.isAdmitted, isDischarged: !!stage?.isDischarged }}
      button={buttonByRole(role, !!opened)}
      save={(values, editor, row) =>
        saveRecord(referral, latest ? afterCase(values, latest) : values, row, editor)
      }
      decision={{ ...shared.decision, success: decidedWithId }}
    >
      {cases.problem ? <AnswerLine problem={cases.problem} onRetry={cases.refresh} /> : null}
    </RecordForm>
  );
}

/** A case from its discharge to the last visit. */
export function MTCScreenEdit({ route: { params } }: ScreenProps<'MTCScreenEdit'>) {
  const { opened, approval, shared, open } = useCaseForm(params, params?.formData ?? params?.item);
  return (
    <RecordForm<CaseValues, Given>
      {...shared}
      kind={mtc}
      title={text('MTC')}
      form={caseForm}
      start={(record) => (record ? open(record) : newReferral())}
      given={{ approval, isAdmitted: !!opened?.isAdmitted, isDischarged: !!opened?.isDischarged }}
    />
  );
}
