import type { FormArray } from '@angular/forms';
import type { QuizFormService } from '../../data/forms/quiz-form.service';
import type { AnswerGroup, QuestionGroup } from '../../data/forms/quiz-forms';
import { isChoice } from '../../data/questions/is-choice';
import { QuizAnswer } from '../../data/questions/quiz-answer';
import { QuizQuestion } from '../../data/questions/quiz-question';
import { QuestionType, QuizResponseType, type QuizType } from '../../data/quizzes.enums';
import { FileKind } from '~/core/enums/files';

interface Options {
  answers: FormArray<AnswerGroup>;
  response: QuizResponseType;
}

/** What questions have had as other kinds, for whoever goes back to one of them. */
const formerOptions = new WeakMap<QuestionGroup, Map<QuestionType, Options>>();
/** What "True" and "False" have replaced, for whoever takes them back. */
const replacedAnswers = new WeakMap<FormArray<AnswerGroup>, FormArray<AnswerGroup>>();

/** What becomes of a quiz's questions and their options while they are written. */
export class QuestionRules {
  constructor(
    private readonly forms: QuizFormService,
    private readonly quizType: QuizType,
  ) {}

  /** Nobody has touched it yet, so it shows no errors. */
  create(count: number): QuestionGroup {
    return this.ready(
      this.forms.createQuestionFormGroup(
        new QuizQuestion({
          id: 0,
          content: '',
          fileSystemEntryId: 0,
          questionFileType: FileKind.Other,
          questionType: QuestionType.List,
          responseType: QuizResponseType.One,
          descr: null,
          orderIndex: count + 1,
          answers: [new QuizAnswer({ orderIndex: 1 }), new QuizAnswer({ orderIndex: 2 })],
        }),
      ),
    );
  }

  /** Its options are its own: the server would else take them away from the original. */
  copy(question: QuestionGroup, name: string | null, count: number): QuestionGroup {
    const { answers, ...fields } = question.getRawValue();
    const copies = answers.map(answer => new QuizAnswer({ ...answer, id: 0, quizQuestionId: 0 }));
    const record = new QuizQuestion({ ...fields, id: 0, name: name ?? '', orderIndex: count + 1, answers: copies });
    return this.ready(this.forms.createQuestionFormGroup(record));
  }

  /** The options of a new kind, as they were if it has had them before; the text and its picture stay. */
  switchKind(question: QuestionGroup, formerKind: QuestionType) {
    const { answers, questionType, responseType } = question.controls;
    const options = formerOptions.get(question) ?? new Map<QuestionType, Options>();
    formerOptions.set(question, options.set(formerKind, { answers, response: responseType.value }));
    const former = options.get(questionType.value);
    responseType.setValue(former?.response ?? QuizResponseType.One);
    if (former) this.setAnswers(question, former.answers);
    else this.replaceAnswers(question, isChoice(questionType.value) ? [{}, {}] : [{ isTrue: true }]);
  }

  /** After "True" and "False" the options are as they were before, or empty. */
  switchResponse(question: QuestionGroup, former: QuizResponseType | null) {
    const { answers, responseType } = question.controls;
    if (responseType.value === QuizResponseType.Bool) {
      // Stored as they are, in every language.
      this.replaceAnswers(question, [{ content: 'True' }, { content: 'False' }]);
      replacedAnswers.set(question.controls.answers, answers);
      return;
    }
    const replaced = replacedAnswers.get(answers);
    if (replaced) this.setAnswers(question, replaced);
    for (const { controls } of question.controls.answers.controls) {
      controls.isTrue.setValue(false);
      if (former === QuizResponseType.Bool && !replaced) controls.content.setValue('');
    }
  }

  addAnswer(question: QuestionGroup, answer: Partial<QuizAnswer> = {}, index = question.controls.answers.length) {
    const option = this.forms.createAnswerFormGroup({ ...answer, id: 0 });
    option.markAsDirty();
    option.markAsTouched();
    question.controls.answers.insert(index, option);
    this.renumber(question.controls.answers);
    this.forms.setQuestionFormValidators(question, this.quizType);
    question.updateValueAndValidity();
  }

  /** A media option keeps its file; only words are marked as a copy. */
  duplicateAnswer(question: QuestionGroup, option: AnswerGroup, suffix: string) {
    const { content, answerLabel, ...fields } = option.getRawValue();
    const isText = question.controls.questionType.value === QuestionType.List;
    this.addAnswer(question, {
      ...fields,
      content: content && isText ? content + suffix : content,
      answerLabel: answerLabel ? answerLabel + suffix : null,
      isTrue: false,
    });
  }

  /** Two are the least: deleting one of two empties it. */
  deleteAnswer(question: QuestionGroup, index: number) {
    const { answers } = question.controls;
    answers.removeAt(index);
    if (answers.length === 1) this.addAnswer(question, {}, index);
    else this.renumber(answers);
    this.forms.setQuestionFormValidators(question, this.quizType);
    question.updateValueAndValidity();
  }

  renumber(answers: FormArray<AnswerGroup>) {
    answers.controls.forEach(({ controls }, index) => controls.orderIndex.setValue(index + 1));
    answers.markAsDirty();
    answers.markAsTouched();
  }

  private replaceAnswers(question: QuestionGroup, answers: Partial<QuizAnswer>[]) {
    const records = answers.map((answer, index) => new QuizAnswer({ ...answer, orderIndex: index + 1 }));
    this.setAnswers(question, this.forms.createAnswersFormArray(records));
  }

  private setAnswers(question: QuestionGroup, answers: FormArray<AnswerGroup>) {
    question.setControl('answers', answers);
    this.forms.setQuestionFormValidators(question, this.quizType);
    question.updateValueAndValidity();
    question.controls.answers.markAsDirty();
  }

  private ready(question: QuestionGroup) {
    this.forms.setQuestionFormValidators(question, this.quizType);
    question.updateValueAndValidity();
    question.markAsPristine();
    question.markAsUntouched();
    return question;
  }
}

/** In the order of the list, from 0. Two hundred questions announce it once. */
export function renumberQuestions(questions: FormArray<QuestionGroup>) {
  const alone = { onlySelf: true, emitEvent: false };
  questions.controls.forEach((question, index) => {
    question.controls.orderIndex.setValue(index, alone);
    question.updateValueAndValidity(alone);
  });
  questions.updateValueAndValidity();
  questions.markAsDirty();
  questions.markAsTouched();
}
