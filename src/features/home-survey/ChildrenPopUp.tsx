// More children of the campaign than a new survey has rows for.
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';

import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { space } from '@/components/theme/look';
import { FormDialog } from '@/forms/FormDialog';
import { rows } from '@/forms/builders';
import { alert } from '@/forms/check';
import type { FormDeclaration } from '@/forms/declaration';
import { top } from '@/forms/openForm';
import { useFormHand, useOpenForm } from '@/forms/useFormHand';

import { areComplete, childFields, enterDetails, type Given } from './fields';
import { enteredChildren, isCampaign, newChild, type Survey, type SurveyRow } from './record';

interface Children {
  children: readonly SurveyRow[];
}
interface PopUpGiven extends Given {
  entered: (children: readonly SurveyRow[]) => SurveyRow[];
  onEmpty: () => void;
}

function CloseWhenEmpty() {
  const { values, given } = useFormHand<Children, PopUpGiven>();
  const isEmpty = values.children.length === 0;
  useEffect(() => {
    if (isEmpty) given.onEmpty();
  }, [isEmpty, given]);
  return null;
}

const childrenForm: FormDeclaration<Children, PopUpGiven> = {
  name: 'campaignChildren',
  fields: [
    rows<Children, SurveyRow, PopUpGiven>({
      name: 'children',
      label: '',
      rowTitle: text('Child'),
      newRow: newChild,
      fields: childFields,
    }),
    { kind: 'own', part: CloseWhenEmpty },
  ],
  checks: [({ values, given }) => !areComplete(given.entered(values.children)) && alert(enterDetails)],
};

/** The button that opens the pop-up, with one more child in it where `added` gives one. */
function Opener({ title, added }: { title: string; added?: () => SurveyRow }) {
  const { form } = useOpenForm();
  const { given } = useFormHand<object, Given>();
  const [start, setStart] = useState<Children>();
  const survey = () => form.all() as unknown as Survey;
  const entered = (children: readonly SurveyRow[]) =>
    enteredChildren((survey().homeSurveyDiseaseList ?? []).filter(isCampaign), children).filter((child) =>
      children.includes(child),
    );
  const keep = (children: readonly SurveyRow[]) => {
    setStart(undefined);
    form.change({ diarrheaCampaignList: entered(children) }, top);
  };
  const open = () =>
    setStart({ children: [...(survey().diarrheaCampaignList ?? []), ...(added ? [added()] : [])] });
  return (
    <>
      <AppButton
        title={title}
        kind="quiet"
        icon={added ? 'plus' : 'edit'}
        onPress={open}
        style={styles.button}
      />
      {start ? (
        <FormDialog
          title={text('Diarrhea Campaign')}
          form={childrenForm}
          start={start}
          given={{ ...given, entered, onEmpty: () => keep([]) }}
          button={text('Add to the survey')}
          onSubmit={({ children }) => keep(children)}
          onClose={() => setStart(undefined)}
        />
      ) : null}
    </>
  );
}

/** The button in a campaign row that adds one more child of the same mother. */
export function AddChild() {
  const { t } = useLanguage();
  const { values } = useFormHand<SurveyRow, Given>();
  const added = (): SurveyRow => {
    const { diseaseTypeId: _, ...child } = newChild();
    return { ...child, motherName: values.motherName ?? null };
  };
  return <Opener title={t('Add another child')} added={added} />;
}

/** The button under the rows with the children that were added, also when their row has gone. */
export function MoreChildren() {
  const { t } = useLanguage();
  const { values } = useFormHand<Survey, Given>();
  const names = (values.diarrheaCampaignList ?? []).map(({ name }) => name);
  return names.length > 0 ? <Opener title={`${t('More children')}: ${names.join(', ')}`} /> : null;
}

const styles = StyleSheet.create({ button: { width: '100%', marginTop: space.m } });
