import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { BannerNotificationState } from './banner-notification.state';
import { DeviceNotificationsState } from './device-notifications.state';
import { NotificationIconComponent } from './notification-icon.component';
import { NotificationState } from './notification.state';

/** The bell, and what it and the panel behind it read. */
@NgModule({
  imports: [NotificationIconComponent],
  exports: [NotificationIconComponent],
  providers: [provideStates([BannerNotificationState, DeviceNotificationsState, NotificationState])],
})
export class NotificationPanelModule {}
