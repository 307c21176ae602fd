import { useMemo } from 'react';

import { text } from '@/base/texts';
import { eachOnce } from '@/base/values';
import { RecordForm } from '@/forms/RecordForm';
import type { FormDeclaration } from '@/forms/declaration';
import { RecordList } from '@/lists/RecordList';
import { alreadyApproved, doneBy, inRuralChain, partlyApproved, ruralWorkerAndSathi } from '@/lists/chain';
import type { ListDeclaration, Tap } from '@/lists/declaration';
import { useActing } from '@/records/acting';
import { APPROVAL_TILE, isOfBlock, RoleId } from '@/records/chain';
import { asItems } from '@/records/queries';
import { useRecords } from '@/records/useRecords';
import { goToStart, openScreen, resetTo, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { store } from '@/state';
import { getLabelByIdAndMasters } from '@/state/labels';

import { registration, startOfRegistration, type IncentiveRegistration } from './registration';

const { BAF, KORVEL_SATHI_RURAL } = RoleId;

const incentives = () => asItems(store.getState().master.incentiveList, 'incentive');

const registrationForm: FormDeclaration<IncentiveRegistration> = {
  name: 'incentiveRegistration',
  fields: [
    {
      kind: 'choice',
      name: 'incentiveId',
      label: text('Incentive'),
      items: incentives,
    },
    { kind: 'number', name: 'target', label: text('Target'), half: true },
    { kind: 'number', name: 'achieved', label: text('Achieved'), half: true },
    { kind: 'number', name: 'incentiveAmount', label: text('Incentive Amount') },
  ],
};

const toList = () => resetTo('IncentivesListPage', { formId: 10 });

/** The role decides what happens here: the block's supervisors decide, everybody else saves. */
export function IncentivesRegistrationScreen({
  route: { params },
}: ScreenProps<'IncentivesRegistrationScreen'>) {
  const approval = isOfBlock(useActing().user?.roleId);
  const formData = params?.formData ?? (approval ? startOfRegistration() : undefined);
  return (
    <RecordForm
      kind={registration}
      title={text('INCENTIVES')}
      form={registrationForm}
      params={{ ...params, formData, approval }}
      start={startOfRegistration}
      given={undefined}
      onSaved={toList}
      onDecided={toList}
    />
  );
}

const passedOn = { roles: ruralWorkerAndSathi, levels: partlyApproved };
const saysLevel: Tap<IncentiveRegistration> = {
  ...passedOn,
  say: ({ approvedLevelId }, { levelText }) => levelText(approvedLevelId),
};

const registrationList: ListDeclaration<IncentiveRegistration> = {
  title: text('Incentives Registrations'),
  look: 'cards',
  columns: [
    { title: text('Incentive Id'), value: 'incentiveId' },
    { title: text('incentive Amount'), value: 'incentiveAmount' },
    {
      title: text('Incentive'),
      // The server's name for the incentive is missing while the record waits, or belongs to the one chosen before.
      value: ({ incentive, incentiveId, sync_status }, { language }) =>
        (sync_status === 0 && getLabelByIdAndMasters(incentives(), incentiveId, language)) || incentive,
    },
    {
      title: text('Approval Status'),
      value: ({ statusId }, { statusText }) => statusText(statusId),
      show: inRuralChain,
    },
    {
      title: text('Approved Level'),
      value: ({ approvedLevelId }, { levelText }) => levelText(approvedLevelId),
      show: inRuralChain,
    },
  ],
  taps: [
    alreadyApproved,
    saysLevel,
    { roles: [BAF], levels: [3], say: doneBy.DAF },
    { roles: [BAF], levels: [4], say: doneBy.BAF },
    { open: 'edit' },
  ],
  arrowTaps: [
    alreadyApproved,
    { roles: [BAF, KORVEL_SATHI_RURAL], levels: [3], say: doneBy.BTT },
    // The arrow opens what the card refuses as approved, to be read only.
    { ...passedOn, open: 'view' },
    { roles: [BAF], levels: [4], open: 'view' },
    { open: 'edit' },
  ],
  search: { anyCase: ['incentive'], asTyped: ['incentiveId', 'incentiveAmount'] },
};

export function IncentivesListPage({ route: { params = {} } }: ScreenProps<'IncentivesListPage'>) {
  const { formId, formData, approval } = params;
  const source = useRecords<IncentiveRegistration>(registration);
  useBackQuestion();
  const handed = useMemo(() => {
    if (!Array.isArray(formData)) return undefined;
    const given = formData as readonly IncentiveRegistration[];
    return eachOnce(given).sort((one, other) => other.id - one.id);
  }, [formData]);
  return (
    <RecordList
      list={registrationList}
      source={{ ...source, records: handed ?? source.records }}
      onOpen={(record, mode) =>
        openScreen('IncentivesRegistrationScreen', {
          formData: record,
          approval,
          formId,
          iSApprovalList: mode === 'view',
        })
      }
      onAdd={
        formId === APPROVAL_TILE ? undefined : () => openScreen('IncentivesRegistrationScreen', { formId })
      }
      onBack={goToStart}
    />
  );
}
