import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatRadioButton } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { QuizMediaComponent } from './quiz-media.component';
import { QuestionType } from '../../data/quizzes.enums';
import { BaseChoice } from '../base-choice';
import { OptionMarkComponent } from '../option-mark.component';

/** Shows the photo or video options of a quiz question, either for a participant to choose from or with the results. */
@Component({
  selector: 'zel-answers-media',
  imports: [MatCheckbox, MatRadioButton, NgTemplateOutlet, OptionMarkComponent, QuizMediaComponent, TranslatePipe],
  templateUrl: './answers-media.component.html',
  styleUrl: './answers-media.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AnswersMediaComponent extends BaseChoice {
  readonly questionType = input.required<QuestionType>();

  protected readonly isVideo = computed(() => this.questionType() === QuestionType.Video);
}
