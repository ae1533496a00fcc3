import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ImagesModule } from '~/core/images/images.module';

/** Shows a drawing, or the picture to draw on. */
@Component({
  selector: 'quiz-drawing-image',
  imports: [ImagesModule, TranslatePipe],
  template: `
    <div
      qv-img-bg
      class="answer-content"
      role="img"
      [attr.aria-label]="'QUIZ.DRAW_ANSWER.DRAWING' | translate"
      [class.mobile]="isMobile()"
      [height]="1000"
      [srcValue]="url()"
      [width]="1000"
    ></div>
  `,
  styles: `
    :host {
      display: block;
    }

    .answer-content {
      width: 50%;
      aspect-ratio: 1 / 0.77;
    }

    .mobile {
      width: 100%;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QuizDrawingImageComponent {
  readonly url = input.required<string>();
  readonly isMobile = input(false);
}
