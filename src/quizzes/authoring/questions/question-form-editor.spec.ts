import { QuestionFormEditor } from './question-form-editor';
import { QuizFormService } from '../../data/forms/quiz-form.service';
import { QuizAnswer } from '../../data/questions/quiz-answer';
import { QuizQuestion } from '../../data/questions/quiz-question';
import { QuestionType, QuizResponseType, QuizType } from '../../data/quizzes.enums';

const { List, Photo, Drawn, Text } = QuestionType;
const { One, Multiple, Bool } = QuizResponseType;
const forms = new QuizFormService();
const formEditor = new QuestionFormEditor(forms, QuizType.Quiz);

/** Creates a question with the given options, of which the first is correct. */
function createQuestionForm(questionType = List, ...contents: string[]) {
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

const getOptions = (form: ReturnType<typeof createQuestionForm>) =>
  form.getRawValue().answers.map(({ content, isTrue, orderIndex }) => [content, isTrue, orderIndex]);

it.each([
  ['to a written answer', Text, [[null, true, 1]]],
  ['to a drawing', Drawn, [[null, true, 1]]],
  [
    'to photos',
    Photo,
    [
      [null, false, 1],
      [null, false, 2],
    ],
  ],
])('a quiz question gets its options back when a change of its type is undone (%s)', (_, newType, newOptions) => {
  const form = createQuestionForm(List, 'We', 'They', 'Nobody');
  form.controls.questionType.setValue(newType);
  form.controls.responseType.setValue(Multiple);
  formEditor.updateOptionsForQuestionType(form, List);
  expect([getOptions(form), form.controls.responseType.value]).toEqual([newOptions, One]);
  expect(form.controls.answers.controls[0].controls.content.disabled).toBe(newType === Text);

  form.controls.questionType.setValue(List);
  formEditor.updateOptionsForQuestionType(form, newType);
  expect([getOptions(form).map(([content]) => content), form.controls.responseType.value]).toEqual([
    ['We', 'They', 'Nobody'],
    Multiple,
  ]);
});

it.each([
  [
    'to “True” and “False”, which replace them',
    Bool,
    null,
    [
      ['True', false, 1],
      ['False', false, 2],
    ],
  ],
  [
    'from “True” and “False”, which leaves them empty',
    One,
    Bool,
    [
      ['', false, 1],
      ['', false, 2],
    ],
  ],
  [
    'from one to several correct options, which keeps their texts',
    Multiple,
    One,
    [
      ['We', false, 1],
      ['They', false, 2],
    ],
  ],
])(
  'no option of a question is marked as correct after the response type was changed (%s)',
  (_, newType, formerType, newOptions) => {
    const form = createQuestionForm(List, 'We', 'They');
    form.controls.responseType.setValue(newType);
    formEditor.updateOptionsForResponseType(form, formerType);
    expect(getOptions(form)).toEqual(newOptions);
  },
);

it('changing a question to “True or false” and back restores the options that the author has written', () => {
  const form = createQuestionForm(List, 'We', 'They', 'Nobody');
  for (const responseType of [Bool, Multiple, Bool, One]) {
    form.controls.responseType.setValue(responseType);
    formEditor.updateOptionsForResponseType(form, null);
  }
  expect(getOptions(form).map(([content]) => content)).toEqual(['We', 'They', 'Nobody']);
});

it('a question keeps at least two options when its author deletes some', () => {
  const form = createQuestionForm(List, 'We', 'They', 'Nobody');
  formEditor.deleteOption(form, 0);
  expect(getOptions(form)).toEqual([
    ['They', false, 1],
    ['Nobody', false, 2],
  ]);
  formEditor.deleteOption(form, 0);
  expect(getOptions(form)).toEqual([
    [null, false, 1],
    ['Nobody', false, 2],
  ]);
});

it.each([
  ['text', List, 'We (copy)'],
  ['photo', Photo, 'We'],
])(
  'duplicating a quiz option adds “(copy)” to its text, but not to the path of its photo (%s)',
  (_, questionType, content) => {
    const form = createQuestionForm(questionType, 'We', 'They');
    formEditor.duplicateOption(form, form.controls.answers.controls[0], ' (copy)');
    const copy = form.getRawValue().answers[2];
    expect(copy).toMatchObject({ id: 0, content, answerLabel: 'We (copy)', isTrue: false, orderIndex: 3 });
  },
);

it('changing an option of a quiz question doesn’t change the copy of the question', () => {
  const source = createQuestionForm(List, 'We', 'They');
  const copy = formEditor.copyQuestion(source, 'Warm-up (copy)', 4);
  source.controls.answers.controls[0].controls.content.setValue('Changed');
  expect(copy.getRawValue()).toMatchObject({ id: 0, name: 'Warm-up (copy)', orderIndex: 5 });
  expect(copy.getRawValue().answers.map(({ id, quizQuestionId, content }) => [id, quizQuestionId, content])).toEqual([
    [0, 0, 'We'],
    [0, 0, 'They'],
  ]);
});

it('a new question shows no errors before its author has edited it', () => {
  const { valid, dirty, touched } = formEditor.createEmptyQuestionForm(2);
  expect([valid, dirty, touched]).toEqual([false, false, false]);
});
