import { memo, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { text, useLanguage } from '@/base/texts';
import { AppText } from '@/components/theme/AppText';
import { space } from '@/components/theme/look';
import { FormField } from '@/forms/FormField';
import { alertIf, alertIfWrong, type AnyField } from '@/forms/check';
import type { Field, FormDeclaration } from '@/forms/declaration';
import { PlaceContext, useFormHand } from '@/forms/useFormHand';
import { waitFor } from '@/forms/waiting';
import { ofUser } from '@/records/acting';
import { dataFrom, defineQuery, listFrom } from '@/records/queries';
import { api } from '@/server/api';

import { rangeOf, type Assessment } from './assessment';
import {
  detailsOf,
  formRows,
  questionOf,
  scoreOf,
  totalOf,
  type Detail,
  type Group,
  type Outline,
  type Question,
} from './scoring';

export interface Given extends Outline {
  /** The newest questions have come, or the phone's have to serve. Until then no figures are requested. */
  isLoaded: boolean;
}

export const newestOutline = defineQuery(
  async (): Promise<Outline> => {
    const [groups, questions] = await Promise.all([
      listFrom<Group>(api.user.getAllAssessmentGroup({})),
      listFrom<Question>(api.master.getAllAssessment({})),
    ]);
    return { groups, questions };
  },
  { own: true },
);

const projectionOf = defineQuery(
  async (fromDate: string, toDate: string) =>
    (await dataFrom(api.user.getAssessmentPro({}, ofUser(), { fromDate, toDate }))) ?? {},
  { own: true },
);

const figures: Field<Detail, Given> = {
  kind: 'gridRow',
  label: ({ values, given }) => questionOf(given, values.masterAssessmentId)?.assessment ?? '',
  cells: [
    { kind: 'shown', name: 'target', label: text('Target') },
    {
      kind: 'number',
      name: 'achieved',
      label: text('Achieved'),
      maxLength: 2,
      // A figure whose question is unknown stays as it is: nobody could say what it scores.
      lock: ({ values, given }) => !questionOf(given, values.masterAssessmentId),
      onChange({ values, given, set }) {
        const achieved = Number(values.achieved);
        const maxScore = Number(questionOf(given, values.masterAssessmentId)?.maxScore) || 0;
        set({ achieved, score: scoreOf(achieved, Number(values.target), maxScore) });
      },
    },
    { kind: 'shown', name: 'score', label: text('Score') },
  ],
};

const QuestionRow = memo(function QuestionRow({ index }: { index: number }) {
  const place = useMemo(() => ({ path: `assessmentDetailsList.${index}.`, index }), [index]);
  return (
    <PlaceContext value={place}>
      <FormField field={figures as unknown as AnyField} />
    </PlaceContext>
  );
});

function Groups() {
  const { values, given } = useFormHand<Assessment, Given>();
  const { language } = useLanguage();
  return formRows(values.assessmentDetailsList, given).map(({ group, rows }, number) => {
    const name = (language === 'hi' && group.assessmentGrpHn) || group.assessmentGrp;
    return (
      <View key={group.id} style={styles.group}>
        <AppText preset="HEADING_3M_18" color="black" role="heading" tx={`Q${number + 1}: ${name ?? ''}`} />
        {rows.map(({ place }) => (
          <QuestionRow key={place} index={place} />
        ))}
      </View>
    );
  });
}

const date = (name: 'fromDate' | 'toDate', label: string): Field<Assessment, Given> => ({
  kind: 'date',
  name,
  label,
  keptAs: 'DD-MM-YYYY',
  to: () => new Date(),
  required: text('Please Select Date'),
  onChange({ values, set }) {
    if (values.figuresFor !== rangeOf(values)) set({ assessmentDetailsList: [], figuresFor: null });
  },
});

export const assessmentForm: FormDeclaration<Assessment, Given> = {
  name: 'assessment',
  fields: [
    { kind: 'heading', label: text('Date Range of Assessment') },
    date('fromDate', text('From Date')),
    date('toDate', text('To Date')),
    // An opened record or a draft keeps the worker's own figures: they are not requested again.
    waitFor<Assessment, Given, object>(
      ({ values: { fromDate, toDate, figuresFor }, given }) =>
        given.isLoaded && !figuresFor && fromDate && toDate && projectionOf(fromDate, toDate),
      (projection, { values, given, set }) =>
        set({ assessmentDetailsList: detailsOf(projection, given), figuresFor: rangeOf(values) }),
    ),
    { kind: 'own', part: Groups },
    {
      kind: 'shown',
      name: 'totalScore',
      label: text('Total Score'),
      value: ({ values }) => totalOf(values.assessmentDetailsList),
    },
  ],
  checks: [
    alertIfWrong('fromDate', 'toDate'),
    alertIf(
      'toDate',
      ({ values }) => values.figuresFor !== rangeOf(values),
      text('This form cannot be saved until its data has come from the server.'),
    ),
  ],
};

const styles = StyleSheet.create({ group: { width: '100%', marginTop: space.l } });
