import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';

@Component({
  selector: 'key-events-page',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class KeyEventsPageComponent {
  /** Names the event that a link leads to. */
  readonly routerUrl = input<string | null>(null);
  readonly routerUrlDone = output();
}
