import { ChangeDetectionStrategy, Component } from '@angular/core';
import { BaseToastComponent } from '~/core/toasts/base-toast.component';

@Component({
  selector: '[incoming-scheduled-video-call]',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IncomingScheduledVideoCallComponent extends BaseToastComponent {}
