import { ChangeDetectionStrategy, Component, ViewEncapsulation, input, output } from '@angular/core';
import { select } from '@ngxs/store';
import { BasePageHeaderComponent } from './base-page-header.component';
import { pageHeaderWidgets } from './page-header.widgets';
import { NotificationPanelSelectors } from '~/notifications/notification-panel.selectors';

/** The phone's header of the team-management area: it searches the teams in place of the page. */
@Component({
  selector: 'mobile-header',
  imports: pageHeaderWidgets,
  templateUrl: './mobile-header.component.html',
  styleUrl: './page-header.component.scss',
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'page-header' },
})
export class MobileHeaderComponent extends BasePageHeaderComponent {
  readonly disableSearch = input(false);
  readonly teamsCount = input(0);
  readonly viewProfileEvent = output();
  readonly help = output();
  readonly search = output<string>();

  protected readonly notificationsCount = select(NotificationPanelSelectors.globalNotificationsCount);

  onProfile() {
    this.viewProfileEvent.emit();
  }

  onHelp() {
    this.help.emit();
  }
}
