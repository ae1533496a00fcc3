import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { QuestionGroup } from '../../data/quiz-forms';

/** The picture or video that belongs to a question. */
@Component({ selector: 'zel-quiz-question-file', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class QuizQuestionFileComponent {
  readonly canEdit = input(true);
  readonly questionForm = input.required<QuestionGroup>();

  readonly deleteFile = output<void>();
}
