import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { FieldFrame } from '@/components/fields/FieldFrame';
import { labelOf } from '@/components/pickers/items';
import { AppText } from '@/components/theme/AppText';
import { space } from '@/components/theme/look';
import { FormDialog } from '@/forms/FormDialog';
import { genders } from '@/forms/options';
import { useFormHand } from '@/forms/useFormHand';
import { getLabelByIdAndMasters } from '@/state/labels';
import { usePickList } from '@/state/pickLists';

import { StatusChoice } from './StatusChoice';
import { twinEntries, twinOf, type Birth } from './birth';
import { hasStatus, illnessesIn, normalBirth, statusesIn, statusesOfTwin, TWINS } from './statuses';
import { twinForm, type Twin } from './twinForm';

/** How the child was born, and its twin where it has one. */
export function BirthStatuses() {
  const { values, mode, set } = useFormHand<Birth>();
  const { language, t } = useLanguage();
  const normal = normalBirth(usePickList('birthStatusesList'));
  const [isOpen, setOpen] = useState(false);
  const mayChange = mode === 'new' || mode === 'edit';
  const twin = twinOf(values);
  const statuses = statusesOfTwin(values.twinList);
  const isEntered = statuses.length > 0;

  const take = ({ birthStatusList, ...fields }: Twin) =>
    set({ ...fields, twinList: twinEntries(fields, birthStatusList, values.birthStatusList) });

  const grams = twin.brWeightGram2 && t('{{grams}} grams', { grams: twin.brWeightGram2 });
  const lines = [
    [twin.childName2, getLabelByIdAndMasters(genders, twin.genderId2), twin.brTime2, grams],
    [...statusesIn(statuses), ...illnessesIn(statuses)].map((item) => labelOf(item, language)),
  ].map((words) => words.filter(Boolean).join(', '));

  return (
    <View style={styles.whole}>
      <StatusChoice onTwins={mode === 'new' ? () => setOpen(true) : undefined} />
      {hasStatus(values.birthStatusList, TWINS) ? (
        <FieldFrame
          title={t('Twin')}
          mandatory={mayChange ? '*' : undefined}
          error={isEntered ? undefined : t('The twin is not entered yet')}
        >
          {isEntered ? <AppText preset="PARAGRAPH_1M_16" color="text" tx={lines.join('\n')} /> : null}
          {mayChange ? (
            <AppButton
              title={t('Details of the Twin')}
              kind="quiet"
              onPress={() => setOpen(true)}
              style={styles.button}
            />
          ) : null}
        </FieldFrame>
      ) : null}
      {isOpen ? (
        <FormDialog
          title={text('Details of the Twin')}
          form={twinForm}
          start={{ ...twin, birthStatusList: isEntered ? statuses : [normal] }}
          given={undefined}
          button={text('Keep the Twin')}
          onSubmit={take}
          onClose={() => setOpen(false)}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({ whole: { width: '100%' }, button: { marginTop: space.s } });
