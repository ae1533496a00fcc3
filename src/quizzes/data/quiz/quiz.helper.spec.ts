import { QuizHelper } from './quiz.helper';
import { QuizListItem } from '../list/quiz-list-item';
import { QuizStatus, QuizType } from '../quizzes.enums';

const day = (date: string) => new Date(date).getTime() / 1000;
const { Scheduled, Active, Draft } = QuizStatus;

it.each<[string, Parameters<typeof QuizHelper.getQuizType>[0], QuizStatus | null]>([
  ['nothing', null, null],
  ['one without dates', { status: Scheduled, startDate: 0, endDate: 0 }, Draft],
  ['one that only ends', { status: Scheduled, startDate: 0, endDate: day('2026-12-17') }, Scheduled],
  ['a status of a newer server', { status: 9 as QuizStatus, startDate: 1, endDate: 2 }, Draft],
  ['any other', { status: Active, startDate: 1, endDate: 2 }, Active],
])('shows the status of %s', (_, quiz, status) => expect(QuizHelper.getQuizType(quiz)).toBe(status));

it.each([
  [0, day('2026-12-17'), '12/1/2026 - 12/17/2026'],
  [0, 0, '12/1/2026 - N/A'],
  [1, day('2026-12-17'), '12/17/2026'],
  [1, 0, 'N/A'],
])('says when a quiz is open: %s attempts, until %s', (attepmtsUsed, endDate, text) => {
  const item = new QuizListItem({ startDate: day('2026-12-01'), endDate, attepmtsUsed });
  expect(QuizHelper.generateActiveSubtitleDate(item)).toBe(text);
});

it('takes an inserted quiz for a quiz, and for inserted', () => {
  expect(QuizHelper.isQuiz(QuizType.InsertedQuiz)).toBe(true);
  expect(QuizHelper.isSurvey(QuizType.InsertedQuiz)).toBe(false);
  expect(QuizHelper.isInserted({ quizType: QuizType.InsertedSurvey })).toBe(true);
  expect(QuizHelper.isInserted(null)).toBe(false);
});
