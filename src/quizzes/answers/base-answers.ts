import { Directive, computed, effect, input, output, untracked } from '@angular/core';
import type { FormArray } from '@angular/forms';
import type { MatCheckboxChange } from '@angular/material/checkbox';
import { quizSort } from './quiz-sort';
import { PersonAnswer } from '../data/attempts/person-answer';
import type { AnswerGroup, PersonAnswerGroup } from '../data/forms/quiz-forms';
import type { QuizAnswer } from '../data/questions/quiz-answer';
import { QuizHelper } from '../data/quiz/quiz.helper';
import type { QuizResponseType, QuizType } from '../data/quizzes.enums';
import { controlValue } from '~/shared/toolbars/control-value';

/** The options of a question, as they are answered or shown. */
@Directive()
export abstract class BaseAnswers {
  readonly answersArray = input.required<FormArray<AnswerGroup>>();
  /** Given only while the question is being answered. */
  readonly personAnswersFormArray = input<FormArray<PersonAnswerGroup> | null>();
  readonly responseType = input<QuizResponseType | null>();
  readonly isAdminMode = input(false);
  readonly isResultMode = input(false);
  readonly isPopularityMode = input(false);
  readonly isMobile = input(false);
  readonly quizType = input<QuizType | null>();
  /** The percentage of people without an answer. */
  readonly unanswered = input<number | null>();

  readonly add = output<PersonAnswer>();
  readonly update = output<PersonAnswer>();
  /** The option. */
  readonly remove = output<number>();

  private readonly answersChange = controlValue(this.answersArray);
  private readonly personAnswersChange = controlValue(this.personAnswersFormArray);

  protected readonly options = computed(() => {
    this.answersChange();
    return quizSort(this.answersArray().controls, this.isResultMode());
  });
  private readonly personAnswers = computed(() => {
    this.personAnswersChange();
    return this.personAnswersFormArray()?.getRawValue();
  });
  protected readonly chosenIds = computed(() => new Set(this.personAnswers()?.map(answer => answer.quizAnswerId)));

  constructor() {
    effect(() => {
      this.answersArray();
      untracked(() => this.mergePersonAnswersContent());
    });
  }

  protected onSelectOne(answer?: Partial<QuizAnswer> | null) {
    if (answer) this.update.emit(toPersonAnswer(answer));
  }

  protected onSelectMulti(event?: Pick<MatCheckboxChange, 'checked'> | null, answer?: Partial<QuizAnswer> | null) {
    if (!event || !answer) return;
    if (event.checked) this.add.emit(toPersonAnswer(answer));
    else this.remove.emit(answer.id!);
  }

  protected isAnswerChecked({ id, isTrue, isMostPopular }: Partial<QuizAnswer>) {
    if (!this.personAnswers()) return !!isTrue;
    return (QuizHelper.isSurvey(this.quizType()) && !!isMostPopular) || this.chosenIds().has(id ?? null);
  }

  /** Only what people write themselves takes the option's place. */
  protected mergePersonAnswersContent() {}
}

export function toPersonAnswer({ id, quizId, quizQuestionId }: Partial<QuizAnswer>, content?: string) {
  return new PersonAnswer({ quizId, quizQuestionId, quizAnswerId: id, ...(content === undefined ? {} : { content }) });
}
