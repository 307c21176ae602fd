import { RecordForm } from '@/forms/RecordForm';
import { goHome, type FormParams } from '@/routes';

import { useCoupleGiven } from '../couples/coupleForm';
import { isHandedOver } from '../couples/pregnancyQuestion';

import { kindOf, startOfDiaryCouple, variants, type DiaryCouple, type Variant } from './diaryCouple';
import { formOf, toCouples, useFamilyNotice } from './diaryCoupleForm';

function screenOf(variant: Variant) {
  const { title, wantsFamilies } = variant;
  const [kind, form] = [kindOf(variant), formOf(variant)];
  return function DiaryCoupleScreen({ route: { params } }: { route: { params?: FormParams<DiaryCouple> } }) {
    const given = useCoupleGiven(params?.formData);
    useFamilyNotice(wantsFamilies === 'always' || (wantsFamilies === 'unlessDeciding' && !params?.approval));
    return (
      <RecordForm
        kind={kind}
        title={title}
        form={form}
        params={params}
        start={(opened) => startOfDiaryCouple(variant, opened)}
        given={given}
        isFinal={isHandedOver}
        onSaved={toCouples}
        onBackKey={goHome}
      />
    );
  };
}

export const WeeklyReportDairyScreen = screenOf(variants.weekly);
export const ClusterMeetingScreen = screenOf(variants.cluster);
export const HscHwcMeetingScreen = screenOf(variants.hscHwc);
export const CHCVisitDetailsScreen = screenOf(variants.chc);
