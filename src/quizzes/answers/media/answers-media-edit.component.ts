import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { BaseAnswersEdit } from '../base-answers-edit';
import type { QuestionType } from '../../data/quizzes.enums';

@Component({ selector: 'answers-media-edit', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class AnswersMediaEditComponent extends BaseAnswersEdit {
  readonly questionType = input.required<QuestionType | null>();
}
