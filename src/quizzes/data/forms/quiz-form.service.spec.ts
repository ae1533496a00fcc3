import { QuizFormService } from './quiz-form.service';
import { QuizAnswer } from '../questions/quiz-answer';
import { QuizQuestion } from '../questions/quiz-question';
import { Quiz } from '../quiz/quiz';
import { QuestionType, QuizType } from '../quizzes.enums';

const service = new QuizFormService();
const { List, Photo, Drawn, Text } = QuestionType;

function createQuestion(questionType: QuestionType, ...answers: Partial<QuizAnswer>[]) {
  return new QuizQuestion({ name: 'Who throws in?', questionType, answers: answers.map(each => new QuizAnswer(each)) });
}

function isQuestionValid(question: QuizQuestion, quizType: QuizType) {
  const form = service.createQuestionFormGroup(question);
  service.setQuestionFormValidators(form, quizType);
  form.updateValueAndValidity();
  return form.valid;
}

it.each([
  ['a list with a correct option', createQuestion(List, { content: 'We', isTrue: true }), QuizType.InsertedQuiz],
  ['a list without a correct option, in a survey', createQuestion(List, { content: 'We' }), QuizType.Survey],
  ['a photo question without options', createQuestion(Photo), QuizType.Quiz],
  ['a text question, which has no options to choose from', createQuestion(Text, {}), QuizType.Quiz],
])('a question needs a correct option only if it is part of a quiz and has options (%s)', (_, question, quizType) => {
  expect(isQuestionValid(question, quizType)).toBe(true);
});

it.each([
  ['a list without a correct option', createQuestion(List, { content: 'We' })],
  ['a blank option', createQuestion(List, { content: ' ', isTrue: true })],
  ['an option without its photo', createQuestion(Photo, { isTrue: true })],
  ['a drawing question without its picture', createQuestion(Drawn, {})],
])(
  'a quiz question is invalid without a correct option, or with a blank text or a missing picture (%s)',
  (_, question) => {
    expect(isQuestionValid(question, QuizType.Quiz)).toBe(false);
  },
);

it.each([
  ['a short name', { name: 'A' }, true],
  ['a name of spaces only', { name: '&nbsp;&NBSP; ' }, false],
  ['zero attempts', { maxAttempts: 0 }, false],
  ['a pass mark of 0 %', { minPassScore: 0 }, true],
  ['a pass mark above 100 %', { minPassScore: 101 }, false],
])('the quiz form rejects a blank name, zero attempts and a pass mark above 100 percent (%s)', (_, fields, isValid) => {
  const form = service.createQuizFormGroup(new Quiz({ name: 'Set pieces', maxAttempts: 1 }));
  service.setQuizFormValidators(form);
  form.patchValue(fields);
  expect(form.valid).toBe(isValid);
});

it('the start date and time in the quiz form are empty if the quiz has no start', () => {
  const { startDate, startTime, endDate } = service.createQuizFormGroup(new Quiz({ startDate: 0, endDate: 1 })).value;
  expect([startDate, startTime, endDate?.unix()]).toEqual([null, null, 1]);
});
