import { Directive, computed } from '@angular/core';
import { BaseAnswers } from './base-answers';
import { markOf } from './option-mark';
import { QuizHelper } from '../data/quiz/quiz.helper';
import { QuizResponseType } from '../data/quizzes.enums';

/** Options to choose from, whatever they look like. */
@Directive()
export abstract class BaseChoice extends BaseAnswers {
  protected readonly isMultiple = computed(() => this.responseType() === QuizResponseType.Multiple);
  /** A choice that has been made, or the shares of many; nothing can be chosen. */
  protected readonly isResult = computed(() => this.isResultMode() || this.isPopularityMode());
  protected readonly isSurvey = computed(() => QuizHelper.isSurvey(this.quizType()));

  protected readonly rows = computed(() =>
    this.options().map(option => {
      const answer = option.getRawValue();
      return {
        option,
        answer,
        isChecked: this.isAnswerChecked(answer),
        mark: this.isResultMode() && !this.isPopularityMode() ? markOf(answer, this.quizType()) : null,
        /** The one to look at: right, or in a survey the most popular one. */
        isBest: this.isResult() && !!(this.isSurvey() ? answer.isMostPopular : answer.isTrue),
      };
    }),
  );
  protected readonly chosenId = computed(() => this.rows().find(({ isChecked }) => isChecked)?.answer.id);
}
