import { NgModule } from '@angular/core';
import { RouterModule, mapToCanActivate, mapToResolve } from '@angular/router';
import { provideStates } from '@ngxs/store';
import { SystemNotificationState } from './data/system-notification.state';
import { SystemNotificationsResolver } from './data/system-notifications.resolver';
import { SystemNotificationsPageComponent } from './system-notifications-page.component';
import { PrimaryMenuItem } from '~/frame/data/primary-menu-item';
import { PrimaryMenuItemGuard } from '~/frame/guards/primary-menu-item.guard';

@NgModule({
  imports: [
    RouterModule.forChild([
      {
        path: '',
        component: SystemNotificationsPageComponent,
        data: { primaryMenuItem: PrimaryMenuItem.QvNotifications },
        canActivate: mapToCanActivate([PrimaryMenuItemGuard]),
        resolve: { notifications: mapToResolve(SystemNotificationsResolver) },
      },
    ]),
  ],
  providers: [provideStates([SystemNotificationState])],
})
export class NotificationsModule {}
