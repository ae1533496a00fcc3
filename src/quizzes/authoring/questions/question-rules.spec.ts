import { QuestionRules } from './question-rules';
import { QuizFormService } from '../../data/forms/quiz-form.service';
import { QuizAnswer } from '../../data/questions/quiz-answer';
import { QuizQuestion } from '../../data/questions/quiz-question';
import { QuestionType, QuizResponseType, QuizType } from '../../data/quizzes.enums';

const { List, Photo, Drawn, Text } = QuestionType;
const { One, Multiple, Bool } = QuizResponseType;
const forms = new QuizFormService();
const rules = new QuestionRules(forms, QuizType.Quiz);

function question(questionType = List, ...contents: string[]) {
  const answers = contents.map(
    (content, index) =>
      new QuizAnswer({
        id: index + 1,
        quizQuestionId: 5,
        content,
        answerLabel: content,
        isTrue: !index,
        orderIndex: index + 1,
      }),
  );
  return forms.createQuestionFormGroup(
    new QuizQuestion({ id: 5, name: 'Warm-up', questionType, responseType: One, answers }),
  );
}

const answersOf = (form: ReturnType<typeof question>) =>
  form.getRawValue().answers.map(({ content, isTrue, orderIndex }) => [content, isTrue, orderIndex]);

it.each([
  [Text, [[null, true, 1]]],
  [Drawn, [[null, true, 1]]],
  [
    Photo,
    [
      [null, false, 1],
      [null, false, 2],
    ],
  ],
])('gives a question of kind %i options of its own, and back the former ones with their kind', (kind, answers) => {
  const form = question(List, 'We', 'They', 'Nobody');
  form.controls.questionType.setValue(kind);
  form.controls.responseType.setValue(Multiple);
  rules.switchKind(form, List);
  expect([answersOf(form), form.controls.responseType.value]).toEqual([answers, One]);
  expect(form.controls.answers.controls[0].controls.content.disabled).toBe(kind === Text);

  form.controls.questionType.setValue(List);
  rules.switchKind(form, kind);
  expect([answersOf(form).map(([content]) => content), form.controls.responseType.value]).toEqual([
    ['We', 'They', 'Nobody'],
    Multiple,
  ]);
});

it.each([
  [
    'to true or false',
    Bool,
    null,
    [
      ['True', false, 1],
      ['False', false, 2],
    ],
  ],
  [
    'from true or false',
    One,
    Bool,
    [
      ['', false, 1],
      ['', false, 2],
    ],
  ],
  [
    'between the others',
    Multiple,
    One,
    [
      ['We', false, 1],
      ['They', false, 2],
    ],
  ],
])('switches the response %s', (_, response, former, answers) => {
  const form = question(List, 'We', 'They');
  form.controls.responseType.setValue(response);
  rules.switchResponse(form, former);
  expect(answersOf(form)).toEqual(answers);
});

it('gives back what “True” and “False” have replaced', () => {
  const form = question(List, 'We', 'They', 'Nobody');
  for (const response of [Bool, Multiple, Bool, One]) {
    form.controls.responseType.setValue(response);
    rules.switchResponse(form, null);
  }
  expect(answersOf(form).map(([content]) => content)).toEqual(['We', 'They', 'Nobody']);
});

it('never has fewer than two options, and counts them from 1', () => {
  const form = question(List, 'We', 'They', 'Nobody');
  rules.deleteAnswer(form, 0);
  expect(answersOf(form)).toEqual([
    ['They', false, 1],
    ['Nobody', false, 2],
  ]);
  rules.deleteAnswer(form, 0);
  expect(answersOf(form)).toEqual([
    [null, false, 1],
    ['Nobody', false, 2],
  ]);
});

it.each([
  [List, 'We (copy)'],
  [Photo, 'We'],
])('copies an option of kind %i: %s', (kind, content) => {
  const form = question(kind, 'We', 'They');
  rules.duplicateAnswer(form, form.controls.answers.controls[0], ' (copy)');
  const copy = form.getRawValue().answers[2];
  expect(copy).toMatchObject({ id: 0, content, answerLabel: 'We (copy)', isTrue: false, orderIndex: 3 });
});

it('takes nothing away from a question that is copied, nor gives it anything', () => {
  const source = question(List, 'We', 'They');
  const copy = rules.copy(source, 'Warm-up (copy)', 4);
  source.controls.answers.controls[0].controls.content.setValue('Changed');
  expect(copy.getRawValue()).toMatchObject({ id: 0, name: 'Warm-up (copy)', orderIndex: 5 });
  expect(copy.getRawValue().answers.map(({ id, quizQuestionId, content }) => [id, quizQuestionId, content])).toEqual([
    [0, 0, 'We'],
    [0, 0, 'They'],
  ]);
});

it('asks nothing of a new question before anybody has touched it', () => {
  const { valid, dirty, touched } = rules.create(2);
  expect([valid, dirty, touched]).toEqual([false, false, false]);
});
