import { QuizHelper } from './quiz.helper';
import { QuizListItem } from '../list/quiz-list-item';
import { QuizStatus, QuizType } from '../quizzes.enums';

const toSeconds = (date: string) => new Date(`${date}T12:00`).getTime() / 1000;
const { Scheduled, Active, Draft } = QuizStatus;

it.each([
  ['no dates', { status: Scheduled, startDate: 0, endDate: 0 }, Draft],
  ['a status that this client doesn’t know', { status: 9 as QuizStatus, startDate: 1, endDate: 2 }, Draft],
  ['only an end date', { status: Scheduled, startDate: 0, endDate: toSeconds('2026-12-17') }, Scheduled],
  ['both dates', { status: Active, startDate: 1, endDate: 2 }, Active],
])('only a quiz without dates or with an unknown status is shown as a draft (%s)', (_, quiz, shownStatus) => {
  expect(QuizHelper.getQuizType(quiz)).toBe(shownStatus);
});

it('no status is shown before a quiz has loaded', () => {
  expect(QuizHelper.getQuizType(null)).toBeNull();
});

it.each([
  ['no attempt', 0, toSeconds('2026-12-17'), '12/1/2026 - 12/17/2026'],
  ['no attempt and no end date', 0, 0, '12/1/2026 - N/A'],
  ['one attempt', 1, toSeconds('2026-12-17'), '12/17/2026'],
  ['one attempt and no end date', 1, 0, 'N/A'],
])('the tile of a quiz shows the start date only before the first attempt (%s)', (_, attepmtsUsed, endDate, text) => {
  const quiz = new QuizListItem({ startDate: toSeconds('2026-12-01'), endDate, attepmtsUsed });
  expect(QuizHelper.generateActiveSubtitleDate(quiz)).toBe(text);
});

it('a quiz that was created outside this client counts as a quiz and not as a survey', () => {
  expect(QuizHelper.isQuiz(QuizType.InsertedQuiz)).toBe(true);
  expect(QuizHelper.isSurvey(QuizType.InsertedQuiz)).toBe(false);
});

it('a survey of the type “InsertedSurvey” counts as created outside this client', () => {
  expect(QuizHelper.isInserted({ quizType: QuizType.InsertedSurvey })).toBe(true);
  expect(QuizHelper.isInserted(null)).toBe(false);
});
