import { escapeHtml } from '@/base/values';

import { formRows, type Detail, type Outline } from './scoring';

/** a to z, then aa, ab, … */
const letterOf = (place: number): string =>
  (place < 26 ? '' : letterOf(Math.floor(place / 26) - 1)) + String.fromCharCode(97 + (place % 26));

const bold = (level: number, words: string) => `<h${level}><b>${escapeHtml(words)}</b></h${level}>`;

/** The form on paper: its questions without figures, in English whatever the screen shows. */
export function blankForm(details: readonly Detail[], outline: Outline): string {
  const figures = ['Target', 'Achieved', 'Score on Condition'].map((title) => bold(5, title)).join('');
  const blocks = formRows(details, outline).map(({ group, rows }, number) => {
    const questions = rows.map(
      ({ question }, place) => bold(4, `${letterOf(place)} : ${question?.assessment ?? ''}`) + figures,
    );
    return `<div><h2>Q${number + 1}: ${escapeHtml(group.assessmentGrp)}</h2>${questions.join('')}</div>`;
  });
  const heading = '<h1 style="text-align: center"><b>Assessment Form</b></h1>';
  return `<!doctype html><meta charset="utf-8">${heading}${blocks.join('')}`;
}
