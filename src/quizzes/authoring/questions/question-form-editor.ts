import type { FormArray } from '@angular/forms';
import type { QuizFormService } from '../../data/forms/quiz-form.service';
import type { AnswerGroup, QuestionGroup } from '../../data/forms/quiz-forms';
import { isChoiceQuestion } from '../../data/questions/is-choice-question';
import { QuizAnswer } from '../../data/questions/quiz-answer';
import { QuizQuestion } from '../../data/questions/quiz-question';
import { QuestionType, QuizResponseType, type QuizType } from '../../data/quizzes.enums';
import { FileKind } from '~/core/enums/files';

interface Options {
  answers: FormArray<AnswerGroup>;
  response: QuizResponseType;
}

/** Keeps a question's options when its type changes. They return if the author selects the former type again. */
const optionsOfFormerTypes = new WeakMap<QuestionGroup, Map<QuestionType, Options>>();
/** The author's own options, while the question only offers "True" and "False". */
const optionsReplacedByTrueFalse = new WeakMap<FormArray<AnswerGroup>, FormArray<AnswerGroup>>();

/** Creates and changes the forms for questions and their options (`answers`) in the editor. */
export class QuestionFormEditor {
  constructor(
    private readonly forms: QuizFormService,
    private readonly quizType: QuizType,
  ) {}

  /** Creates an empty question. It shows no errors until it is touched. */
  createEmptyQuestionForm(questionCount: number): QuestionGroup {
    return this.prepareNewQuestion(
      this.forms.createQuestionFormGroup(
        new QuizQuestion({
          id: 0,
          content: '',
          fileSystemEntryId: 0,
          questionFileType: FileKind.Other,
          questionType: QuestionType.List,
          responseType: QuizResponseType.One,
          descr: null,
          orderIndex: questionCount + 1,
          answers: [new QuizAnswer({ orderIndex: 1 }), new QuizAnswer({ orderIndex: 2 })],
        }),
      ),
    );
  }

  /**
   * Creates a copy of a question. The copied options get new ids, otherwise the server would remove the options from
   * the original question.
   */
  copyQuestion(question: QuestionGroup, name: string | null, questionCount: number): QuestionGroup {
    const { answers, ...fields } = question.getRawValue();
    const copies = answers.map(answer => new QuizAnswer({ ...answer, id: 0, quizQuestionId: 0 }));
    const record = new QuizQuestion({
      ...fields,
      id: 0,
      name: name ?? '',
      orderIndex: questionCount + 1,
      answers: copies,
    });
    return this.prepareNewQuestion(this.forms.createQuestionFormGroup(record));
  }

  /**
   * Replaces the options after the question type has changed. If the question had this type before, restores its former
   * options.
   */
  updateOptionsForQuestionType(question: QuestionGroup, formerType: QuestionType) {
    const { answers, questionType, responseType } = question.controls;
    const optionsByType = optionsOfFormerTypes.get(question) ?? new Map<QuestionType, Options>();
    optionsByType.set(formerType, { answers, response: responseType.value });
    optionsOfFormerTypes.set(question, optionsByType);
    const formerOptions = optionsByType.get(questionType.value);
    responseType.setValue(formerOptions?.response ?? QuizResponseType.One);
    if (formerOptions) this.setOptions(question, formerOptions.answers);
    else this.replaceOptions(question, isChoiceQuestion(questionType.value) ? [{}, {}] : [{ isTrue: true }]);
  }

  /**
   * Replaces the options by "True" and "False" if the response type is now `Bool`. After a change back, restores the
   * former options.
   */
  updateOptionsForResponseType(question: QuestionGroup, formerType: QuizResponseType | null) {
    const { answers, responseType } = question.controls;
    if (responseType.value === QuizResponseType.Bool) {
      // "True" and "False" aren't translated, because the server stores the English words for every language.
      this.replaceOptions(question, [{ content: 'True' }, { content: 'False' }]);
      optionsReplacedByTrueFalse.set(question.controls.answers, answers);
      return;
    }
    const replacedOptions = optionsReplacedByTrueFalse.get(answers);
    if (replacedOptions) this.setOptions(question, replacedOptions);
    for (const { controls } of question.controls.answers.controls) {
      controls.isTrue.setValue(false);
      if (formerType === QuizResponseType.Bool && !replacedOptions) controls.content.setValue('');
    }
  }

  /** Adds an option, at the end if no index is given. */
  addOption(question: QuestionGroup, answer: Partial<QuizAnswer> = {}, index = question.controls.answers.length) {
    const option = this.forms.createAnswerFormGroup({ ...answer, id: 0 });
    option.markAsDirty();
    option.markAsTouched();
    question.controls.answers.insert(index, option);
    this.renumberOptions(question.controls.answers);
    this.forms.setQuestionFormValidators(question, this.quizType);
    question.updateValueAndValidity();
  }

  /** Adds a copy of an option, and appends `suffix` to its text. The path of a photo or video stays the same. */
  duplicateOption(question: QuestionGroup, option: AnswerGroup, suffix: string) {
    const { content, answerLabel, ...fields } = option.getRawValue();
    const isText = question.controls.questionType.value === QuestionType.List;
    this.addOption(question, {
      ...fields,
      content: content && isText ? content + suffix : content,
      answerLabel: answerLabel ? answerLabel + suffix : null,
      isTrue: false,
    });
  }

  /**
   * Deletes an option. If only one would remain, puts an empty option in its place, because a question has at least
   * two.
   */
  deleteOption(question: QuestionGroup, index: number) {
    const { answers } = question.controls;
    answers.removeAt(index);
    if (answers.length === 1) this.addOption(question, {}, index);
    else this.renumberOptions(answers);
    this.forms.setQuestionFormValidators(question, this.quizType);
    question.updateValueAndValidity();
  }

  renumberOptions(answers: FormArray<AnswerGroup>) {
    answers.controls.forEach(({ controls }, index) => controls.orderIndex.setValue(index + 1));
    answers.markAsDirty();
    answers.markAsTouched();
  }

  private replaceOptions(question: QuestionGroup, answers: Partial<QuizAnswer>[]) {
    const records = answers.map((answer, index) => new QuizAnswer({ ...answer, orderIndex: index + 1 }));
    this.setOptions(question, this.forms.createAnswersFormArray(records));
  }

  private setOptions(question: QuestionGroup, answers: FormArray<AnswerGroup>) {
    question.setControl('answers', answers);
    this.forms.setQuestionFormValidators(question, this.quizType);
    question.updateValueAndValidity();
    question.controls.answers.markAsDirty();
  }

  /** Sets the validators of a new question, hides its errors until it is touched, and returns it. */
  private prepareNewQuestion(question: QuestionGroup) {
    this.forms.setQuestionFormValidators(question, this.quizType);
    question.updateValueAndValidity();
    question.markAsPristine();
    question.markAsUntouched();
    return question;
  }
}

/**
 * Numbers the questions in the order of the list, from 0. Emits a single change event, because one event for each
 * question would be slow.
 */
export function renumberQuestions(questions: FormArray<QuestionGroup>) {
  const withoutEvents = { onlySelf: true, emitEvent: false };
  questions.controls.forEach((question, index) => {
    question.controls.orderIndex.setValue(index, withoutEvents);
    question.updateValueAndValidity(withoutEvents);
  });
  questions.updateValueAndValidity();
  questions.markAsDirty();
  questions.markAsTouched();
}
