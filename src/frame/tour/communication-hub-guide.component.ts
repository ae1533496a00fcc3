import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { select } from '@ngxs/store';
import { TOUR_OVERLAY_REF } from './data/tour-overlay-ref';
import { HtmlTextHelper } from '~/core/helpers/html-text.helper';
import { CurrentTeamSelectors } from '~/core/session/current-team.selectors';

@Component({
  selector: 'app-communication-hub-guide',
  imports: [MatButton, MatIcon, TranslatePipe],
  template: `
    @if (teamName(); as teamName) {
      @let markup = { teamName: escape(teamName) };
      <h2>{{ 'GUIDED_TOURS.COMMUNICATION_HUB_1.TITLE' | translate }}</h2>
      <p>{{ 'GUIDED_TOURS.COMMUNICATION_HUB_1.SUBHEADING' | translate: { teamName } }}</p>
      <div class="point">
        <mat-icon>notifications</mat-icon>
        <p [innerHTML]="'GUIDED_TOURS.COMMUNICATION_HUB_1.NOTIFICATION_DESCRIPTION' | translate: markup"></p>
      </div>
      <div class="point">
        <mat-icon>account_circle</mat-icon>
        <p [innerHTML]="'GUIDED_TOURS.COMMUNICATION_HUB_1.PROFILE_DESCRIPTION' | translate"></p>
      </div>
      <footer>
        <button matButton="filled" type="button" (click)="overlay.detach()">
          {{ 'GUIDED_TOURS.COMMUNICATION_HUB_1.BUTTON_TEXT' | translate }}
        </button>
      </footer>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CommunicationHubGuideComponent {
  protected readonly overlay = inject(TOUR_OVERLAY_REF);
  protected readonly teamName = select(CurrentTeamSelectors.teamName);
  protected readonly escape = HtmlTextHelper.escapeHtml;
}
