import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { select } from '@ngxs/store';
import { hasTouchKeyboard } from '~/chat/messages/rich-content/touch-keyboard';
import { CurrentTeamSelectors } from '~/core/session/current-team.selectors';
import { TOUR_OVERLAY_REF } from '~/frame/tour/data/tour-overlay-ref';

@Component({
  selector: 'app-chat-message-guide',
  imports: [MatButton, MatIcon, TranslatePipe],
  template: `
    @if (team()) {
      <h2>{{ 'GUIDED_TOURS.CHAT_MESSAGE_1.TITLE' | translate }}</h2>
      <p>
        {{
          (hasEmojiButton ? 'GUIDED_TOURS.CHAT_MESSAGE_1.SUBHEADING' : 'GUIDED_TOURS.CHAT_MESSAGE_1.SUBHEADING_PHONE')
            | translate
        }}
      </p>
      <div class="point">
        <mat-icon>add</mat-icon>
        <p [innerHTML]="'GUIDED_TOURS.CHAT_MESSAGE_1.OPTIONS_DESCRIPTION' | translate"></p>
      </div>
      @if (hasEmojiButton) {
        <div class="point">
          <mat-icon>insert_emoticon</mat-icon>
          <p [innerHTML]="'GUIDED_TOURS.CHAT_MESSAGE_1.EMOJI_DESCRIPTION' | translate"></p>
        </div>
      }
      <footer>
        <button matButton="filled" type="button" (click)="onClose()">
          {{ 'GUIDED_TOURS.CHAT_MESSAGE_1.BUTTON_TEXT' | translate }}
        </button>
      </footer>
    }
  `,
  styleUrl: './chat-guide.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatMessageGuideComponent {
  private readonly overlay = inject(TOUR_OVERLAY_REF);

  protected readonly hasEmojiButton = !hasTouchKeyboard();
  protected readonly team = select(CurrentTeamSelectors.team);

  protected onClose() {
    this.overlay.detach();
  }
}
