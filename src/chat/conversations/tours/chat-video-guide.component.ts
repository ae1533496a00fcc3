import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { TOUR_OVERLAY_REF } from '~/frame/tour/data/tour-overlay-ref';

@Component({
  selector: 'app-chat-video-guide',
  imports: [MatButton, MatIcon, TranslatePipe],
  template: `
    <h2>{{ 'GUIDED_TOURS.CHAT_VIDEO_1.TITLE' | translate }}</h2>
    <div class="point">
      <mat-icon>videocam</mat-icon>
      <p [innerHTML]="'GUIDED_TOURS.CHAT_VIDEO_1.VIDEO_DESCRIPTION' | translate"></p>
    </div>
    <p>{{ 'GUIDED_TOURS.CHAT_VIDEO_1.SUBHEADING' | translate }}</p>
    <footer>
      <button matButton="filled" type="button" (click)="onClose()">
        {{ 'GUIDED_TOURS.CHAT_VIDEO_1.BUTTON_TEXT' | translate }}
      </button>
    </footer>
  `,
  styleUrl: './chat-guide.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatVideoGuideComponent {
  private readonly overlay = inject(TOUR_OVERLAY_REF);

  protected onClose() {
    this.overlay.detach();
  }
}
