import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { NotificationIconComponent } from './notification-icon.component';
import { NotificationState } from './notification.state';

@NgModule({
  imports: [NotificationIconComponent],
  exports: [NotificationIconComponent],
  providers: [provideStates([NotificationState])],
})
export class NotificationPanelModule {}
