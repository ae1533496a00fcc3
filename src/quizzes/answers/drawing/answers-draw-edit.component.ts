import { ChangeDetectionStrategy, Component } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseAnswersEdit } from '../base-answers-edit';
import { AnswerDrawEditComponent } from './answer-draw-edit.component';

@Component({
  selector: 'answers-draw-edit',
  imports: [AnswerDrawEditComponent, MatIcon, TranslatePipe],
  template: `
    @for (answer of answersArray().controls; track answer) {
      <answer-draw-edit [answerGroup]="answer" />
    }
    <p class="hint">
      <mat-icon aria-hidden="true">info</mat-icon>
      {{ 'QUIZ.QUESTIONS.DRAWN_TYPE_INFO' | translate }}
    </p>
  `,
  styles: `
    .hint {
      display: flex;
      gap: 8px;
      align-items: center;
      color: var(--ink-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AnswersDrawEditComponent extends BaseAnswersEdit {}
