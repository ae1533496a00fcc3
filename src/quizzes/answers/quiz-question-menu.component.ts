import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';

/** By its icon a question or an option is moved; its menu copies and deletes. */
@Component({ selector: 'zel-quiz-question-menu', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class QuizQuestionMenuComponent {
  readonly hideOrderButton = input(false);
  readonly hideOptionsButton = input(false);
  readonly hideDuplicateButton = input(false);
  readonly deleteDisabled = input(false);
  readonly isDuplicateDisabled = input(false);

  readonly delete = output<void>();
  readonly duplicate = output<void>();
  readonly open = output<void>();
  readonly close = output<void>();
  /** By the arrow keys: up or down by one. */
  readonly step = output<-1 | 1>();
}
