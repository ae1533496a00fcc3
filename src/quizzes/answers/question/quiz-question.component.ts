import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { FormArray } from '@angular/forms';
import type { PersonAnswer } from '../../data/person-answer';
import type { PersonAnswerGroup, QuestionGroup } from '../../data/quiz-forms';
import type { QuizType } from '../../data/quizzes.enums';

/** A question as it is read: to answer it, as a preview, or with its results. */
@Component({ selector: 'zel-quiz-question', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class QuizQuestionComponent {
  readonly questionForm = input.required<QuestionGroup>();
  /** Not needed while answering. */
  readonly quizType = input<QuizType | null>();
  readonly mobileMode = input(false);
  readonly isAdminMode = input(false);
  readonly isResultMode = input(false);
  /** The share of people behind each option, in place of one person's choice. */
  readonly isPopularityMode = input(false);
  /** Given only while answering. */
  readonly personAnswersFormArray = input<FormArray<PersonAnswerGroup> | null>();

  readonly addAnswer = output<PersonAnswer>();
  /** The option. */
  readonly removeAnswer = output<number>();
  readonly updateAnswer = output<PersonAnswer>();
}
