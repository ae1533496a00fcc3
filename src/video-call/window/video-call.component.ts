import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** The floating meeting window; empty until calls can be made. */
@Component({
  selector: 'zel-video-call',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VideoCallComponent {
  readonly data = input<unknown>(null);
  readonly flyingMode = input(false);
  readonly isMobile = input(false);
  readonly minWidth = input(0);
  readonly minHeight = input(0);
}
