import { type AttemptWork, resumeAttempt } from './attempt-work';
import { answeredHere, withAnswersTo } from '../data/attempts/answer-changes';
import { PersonAnswer } from '../data/attempts/person-answer';
import { QuizAnswer } from '../data/questions/quiz-answer';
import { QuizQuestion } from '../data/questions/quiz-question';

/** 'Near post, Hugo' answers question 1 by "Near post" and question 2 by "Hugo". */
const answers = (texts: string) =>
  texts.split(',').flatMap((text, index) => {
    const content = text.trim();
    return content ? [new PersonAnswer({ quizQuestionId: index + 1, quizAnswerId: index + 11, content })] : [];
  });
const texts = (given: readonly PersonAnswer[]) =>
  [1, 2].map(id => given.find(({ quizQuestionId }) => quizQuestionId === id)?.content ?? '').join();

it.each([
  ['lays over the stored ones only what was answered here', ['a,b'], 'A,b', 'a,B', 'A,B'],
  ['takes back an answer here that nobody has touched elsewhere', ['a,b'], ',b', 'a,B', ',B'],
  ['undoes what a save without a reply may have stored', ['a,', 'A,'], 'a,', 'A,B', 'a,B'],
])('%s', (_, known, given, stored, expected) => {
  const changed = answeredHere(known.map(answers), answers(given));
  expect(texts(withAnswersTo(changed, answers(given), answers(stored)))).toBe(expected);
});

it('takes several answers in another order for the same', () => {
  const chosen = [11, 12].map(quizAnswerId => new PersonAnswer({ quizQuestionId: 1, quizAnswerId }));
  expect(answeredHere([chosen], chosen.toReversed()).size).toBe(0);
});

const line = { lines: [{ color: 'red', width: 4, points: [] }], undone: [] };
const questions = [1, 2].map(id => new QuizQuestion({ id, answers: [new QuizAnswer({ id: id + 10 })] }));

it.each<[string, Partial<AttemptWork>, string, object]>([
  ['what nobody else has answered', {}, 'a,b', { answers: 'A,b', isOvertaken: false }],
  ['what a former version of the client has kept', { known: undefined }, 'a,b', { answers: 'A,b', isOvertaken: false }],
  ['what has come from elsewhere beside it', {}, 'a,B', { answers: 'A,B', isOvertaken: false }],
  ['in place of what was answered elsewhere too, that', {}, 'x,b', { answers: 'x,b', isOvertaken: true }],
  ['what a save without a reply has stored', {}, 'A,b', { answers: 'A,b', isOvertaken: false }],
  [
    'what was written after such a save',
    { known: [answers('a,b'), answers('A,b')], answers: answers('AA,b') },
    'A,b',
    { answers: 'AA,b', isOvertaken: false },
  ],
  ['lines', { drawings: { 12: line } }, 'a,b', { answers: 'A,b', drawn: ['12'] }],
  [
    'no lines over another drawing',
    { drawings: { 12: line } },
    'a,x',
    { answers: 'A,x', drawn: [], isOvertaken: true },
  ],
])('resumes with %s', (_, work, stored, expected) => {
  const begun = { attempts: 1, mayBeSubmitted: false, drawings: {} };
  const kept = { ...begun, known: [answers('a,b')], answers: answers('A,b'), ...work };
  const resumed = resumeAttempt(kept, answers(stored), questions);
  const { isOvertaken, drawings } = resumed;
  expect({ answers: texts(resumed.answers), isOvertaken, drawn: Object.keys(drawings) }).toMatchObject(expected);
});
