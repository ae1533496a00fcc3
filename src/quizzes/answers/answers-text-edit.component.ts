import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { FormArray } from '@angular/forms';
import type { AnswerGroup } from '../data/quiz-forms';
import type { QuizType } from '../data/quizzes.enums';

/** Shows the author where the text will be written. */
@Component({ selector: 'answers-text-edit', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class AnswersTextEditComponent {
  readonly answersArray = input.required<FormArray<AnswerGroup>>();
  readonly quizType = input<QuizType | null>();
}
