import { ChangeDetectionStrategy, Component, ViewEncapsulation, output } from '@angular/core';
import { select } from '@ngxs/store';
import { BasePageHeaderComponent } from './base-page-header.component';
import { pageHeaderWidgets } from './page-header.widgets';
import { NotificationPanelSelectors } from '~/notifications/notification-panel.selectors';

/** Header of the pages for managing teams. The bell counts only global notifications, because no team is open there. */
@Component({
  selector: 'zel-extended-page-header',
  imports: pageHeaderWidgets,
  templateUrl: './page-header.component.html',
  styleUrl: './page-header.component.scss',
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'page-header' },
})
export class ManageTeamsPageHeaderComponent extends BasePageHeaderComponent {
  readonly openProfile = output();
  readonly openHelp = output();

  protected readonly notificationsCount = select(NotificationPanelSelectors.globalNotificationsCount);

  onProfile() {
    this.openProfile.emit();
  }

  onHelp() {
    this.openHelp.emit();
  }
}
