import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { select } from '@ngxs/store';
import { HtmlTextHelper } from '~/core/helpers/html-text.helper';
import { CurrentTeamSelectors } from '~/core/session/current-team.selectors';
import { TOUR_OVERLAY_REF } from '~/frame/tour/data/tour-overlay-ref';

@Component({
  selector: 'app-chat-welcome-guide',
  imports: [MatButton, MatIcon, TranslatePipe],
  template: `
    @if (team()) {
      <h2>{{ 'GUIDED_TOURS.CHAT_WELCOME_1.TITLE' | translate }}</h2>
      <div class="point">
        <mat-icon class="accent" svgIcon="zel-chat-bubble" />
        <p [innerHTML]="'GUIDED_TOURS.CHAT_WELCOME_1.SUBHEADING' | translate: { teamName: teamName() }"></p>
      </div>
      <p class="list">{{ 'GUIDED_TOURS.CHAT_WELCOME_1.BODY' | translate }}</p>
      <footer>
        <button matButton="filled" type="button" (click)="onClose()">
          {{ 'GUIDED_TOURS.CHAT_WELCOME_1.BUTTON_TEXT' | translate }}
        </button>
      </footer>
    }
  `,
  styleUrl: './chat-guide.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatWelcomeGuideComponent {
  private readonly overlay = inject(TOUR_OVERLAY_REF);

  protected readonly team = select(CurrentTeamSelectors.team);
  protected readonly teamName = computed(() => HtmlTextHelper.escapeHtml(this.team()?.name ?? ''));

  protected onClose() {
    this.overlay.detach();
  }
}
