import { ChangeDetectionStrategy, Component } from '@angular/core';
import { BaseToastComponent } from '~/core/toasts/base-toast.component';

@Component({
  selector: '[incoming-video-call]',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IncomingVideoCallComponent extends BaseToastComponent {}
