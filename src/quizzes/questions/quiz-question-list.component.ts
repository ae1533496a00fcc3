import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { FormArray } from '@angular/forms';
import type { QuestionGroup } from '../data/quiz-forms';

/** The questions by number, to be chosen, and by their author also to be moved. */
@Component({ selector: 'quiz-question-list', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class QuizQuestionListComponent {
  readonly isDuplicateDisabled = input(false);
  readonly questionsFormArray = input.required<FormArray<QuestionGroup>>();
  readonly selectedQuestionIdx = input<number | null>(null);
  readonly editMode = input(false);
  readonly isResultMode = input(false);

  readonly select = output<QuestionGroup>();
  readonly duplicate = output<QuestionGroup>();
  /** Its place. */
  readonly delete = output<number>();
  readonly orderChanged = output<QuestionGroup[]>();
  /** A question's menu has opened or closed. */
  readonly menuOpen = output<void>();
}
