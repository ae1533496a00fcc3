import { DestroyRef, Directive, computed, inject, signal } from '@angular/core';
import type { FormArray } from '@angular/forms';
import { select } from '@ngxs/store';
import { closesAt, opensAt } from './settings/quiz-times';
import { checkEnd, setSettingsRules } from './settings/settings-rules';
import { QuizAssignSelectors } from '../data/assignment/quiz-assign.selectors';
import { QuizFormService } from '../data/forms/quiz-form.service';
import type { QuestionGroup, QuizGroup } from '../data/forms/quiz-forms';
import { BaseQuizPage } from '../data/navigation/base-quiz-page';
import type { QuizQuestion } from '../data/questions/quiz-question';
import { MarkSelectedQuestionFormAsTouched } from '../data/questions/quiz-questions.actions';
import { Quiz } from '../data/quiz/quiz';
import { QuizHelper } from '../data/quiz/quiz.helper';
import type { QuizType } from '../data/quizzes.enums';
import type { Assign } from '~/core/models/assign';
import { keepPageWork } from '~/shared/page-bases/keep-page-work';

/** A quiz as it was being written when its page went without a question. */
export interface QuizWork {
  quiz: Quiz;
  questions: QuizQuestion[];
  /** Of a new quiz alone: a stored one's is never unsaved. */
  assign?: Assign;
}

/** A page on which a quiz is written. Its forms are made once: nothing that comes later may change them. */
@Directive()
export abstract class BaseQuizEditor extends BaseQuizPage {
  protected readonly destroyRef = inject(DestroyRef);
  protected readonly forms = inject(QuizFormService);

  protected readonly quizForm = signal<QuizGroup>(this.forms.createQuizFormGroup());
  protected readonly questionsFormArray = signal<FormArray<QuestionGroup> | null>(null);
  protected readonly quizType = computed(() => this.quizForm().controls.quizType.value as QuizType);
  protected readonly toolbarLabel = computed(() =>
    QuizHelper.isQuiz(this.quizType()) ? 'QUIZ.TOOLBAR_LABEL' : 'SURVEY.TOOLBAR_LABEL',
  );

  protected readonly assignedUsersCount = select(QuizAssignSelectors.assignedUsersCount);

  override haveChanges() {
    return this.quizForm().dirty || !!this.questionsFormArray()?.dirty;
  }

  /** To be called when the page is constructed; the answer takes what an accident has left here, once. */
  protected keepWork(place: string, readAssign: () => Assign | undefined = () => undefined) {
    return keepPageWork<QuizWork>(this, place, () => this.readWork(readAssign()));
  }

  protected showQuiz(quiz: Partial<Quiz>) {
    const form = this.forms.createQuizFormGroup(quiz);
    setSettingsRules(form, this.forms);
    this.quizForm.set(form);
  }

  protected showQuestions(questions: readonly QuizQuestion[], isEdited: boolean) {
    const inOrder = [...questions].sort((a, b) => a.orderIndex - b.orderIndex);
    const form = this.forms.createQuestionsFormArray(inOrder);
    if (isEdited) {
      this.forms.setQuestionsArrayValidators(form, this.quizType());
      form.controls.forEach(question => question.updateValueAndValidity());
    }
    this.questionsFormArray.set(form);
  }

  protected markAsPristine() {
    this.quizForm().markAsPristine();
    this.questionsFormArray()?.markAsPristine();
  }

  /** Whether everything may be saved; else what is missing shows. */
  protected isComplete() {
    const form = this.quizForm();
    checkEnd(form);
    if (form.invalid) form.markAllAsTouched();
    const areQuestionsInvalid = !!this.questionsFormArray()?.invalid;
    if (areQuestionsInvalid) this.store.dispatch(new MarkSelectedQuestionFormAsTouched());
    return !form.invalid && !areQuestionsInvalid && this.isInItsTeam();
  }

  private readWork(assign?: Assign): QuizWork {
    const form = this.quizForm();
    const { startTime, endTime, ...fields } = form.getRawValue();
    return {
      quiz: new Quiz({
        ...(fields as object),
        startDate: opensAt(form)?.unix() ?? 0,
        endDate: closesAt(form)?.unix() ?? 0,
      }),
      questions: (this.questionsFormArray()?.getRawValue() ?? []) as QuizQuestion[],
      assign,
    };
  }
}
