import { type UnsavedAttempt, mergeUnsavedAnswers } from './merge-unsaved-answers';
import { findQuestionsAnsweredOnThisDevice, replaceAnswersToQuestions } from '../data/attempts/answer-changes';
import { PersonAnswer } from '../data/attempts/person-answer';
import { QuizAnswer } from '../data/questions/quiz-answer';
import { QuizQuestion } from '../data/questions/quiz-question';

/** 'Near post, Hugo' answers question 1 by "Near post" and question 2 by "Hugo". */
const createAnswers = (texts: string) =>
  texts.split(',').flatMap((text, index) => {
    const content = text.trim();
    return content ? [new PersonAnswer({ quizQuestionId: index + 1, quizAnswerId: index + 11, content })] : [];
  });
const joinAnswerTexts = (given: readonly PersonAnswer[]) =>
  [1, 2].map(id => given.find(({ quizQuestionId }) => quizQuestionId === id)?.content ?? '').join();

it.each([
  ['a changed answer', ['a,b'], 'A,b', 'a,B', 'A,B'],
  ['a removed answer', ['a,b'], ',b', 'a,B', ',B'],
  ['a change that was undone after a lost response', ['a,', 'A,'], 'a,', 'A,B', 'a,B'],
])(
  'a save replaces only the stored answers that were changed on this device (%s)',
  (_, known, given, stored, expected) => {
    const changed = findQuestionsAnsweredOnThisDevice(known.map(createAnswers), createAnswers(given));
    expect(joinAnswerTexts(replaceAnswersToQuestions(changed, createAnswers(given), createAnswers(stored)))).toBe(
      expected,
    );
  },
);

it('a different order of the chosen options doesn’t count as a changed answer', () => {
  const chosen = [11, 12].map(quizAnswerId => new PersonAnswer({ quizQuestionId: 1, quizAnswerId }));
  expect(findQuestionsAnsweredOnThisDevice([chosen], chosen.toReversed()).size).toBe(0);
});

const line = { lines: [{ color: 'red', width: 4, points: [] }], undone: [] };
const questions = [1, 2].map(id => new QuizQuestion({ id, answers: [new QuizAnswer({ id: id + 10 })] }));

it.each<[string, Partial<UnsavedAttempt>, string, object]>([
  ['only this device has answered', {}, 'a,b', { answers: 'A,b', hasConflicts: false }],
  [
    'answers kept by an older version of the client',
    { known: undefined },
    'a,b',
    { answers: 'A,b', hasConflicts: false },
  ],
  ['another device has answered another question', {}, 'a,B', { answers: 'A,B', hasConflicts: false }],
  ['another device has answered the same question', {}, 'x,b', { answers: 'x,b', hasConflicts: true }],
  ['the answers were stored, but the response was lost', {}, 'A,b', { answers: 'A,b', hasConflicts: false }],
  [
    'the answers were changed after a lost response',
    { known: [createAnswers('a,b'), createAnswers('A,b')], answers: createAnswers('AA,b') },
    'A,b',
    { answers: 'AA,b', hasConflicts: false },
  ],
  ['an unsaved drawing', { drawings: { 12: line } }, 'a,b', { answers: 'A,b', drawn: ['12'] }],
  [
    'another device has saved a drawing for the same question',
    { drawings: { 12: line } },
    'a,x',
    { answers: 'A,x', drawn: [], hasConflicts: true },
  ],
])(
  'a reopened quiz contains the unsaved answers, except those that another device has replaced (%s)',
  (_, work, stored, expected) => {
    const defaults = { attempts: 1, mayBeSubmitted: false, drawings: {} };
    const kept = { ...defaults, known: [createAnswers('a,b')], answers: createAnswers('A,b'), ...work };
    const resumed = mergeUnsavedAnswers(kept, createAnswers(stored), questions);
    const { hasConflicts, drawings } = resumed;
    expect({ answers: joinAnswerTexts(resumed.answers), hasConflicts, drawn: Object.keys(drawings) }).toMatchObject(
      expected,
    );
  },
);
