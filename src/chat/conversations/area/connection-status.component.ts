import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { select } from '@ngxs/store';
import { HubConnectionStatus } from '~/hub/hub-connection-status';
import { HubStateSelectors } from '~/hub/hub-state.selectors';

const texts = { connected: 'connected', connecting: 'connecting...', disconnected: 'no connection' };

/** A thin line across the top of the chat. It is only visible while there is no live connection to the server. */
@Component({
  selector: 'connection-status',
  template: '<div role="status" lang="en" [class]="statusClass()">{{ statusText() }}</div>',
  styleUrl: './connection-status.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConnectionStatusComponent {
  private readonly status = select(HubStateSelectors.status);

  protected readonly statusClass = computed(() => {
    switch (this.status()) {
      case HubConnectionStatus.Connected:
        return 'connected';
      case HubConnectionStatus.Connecting:
      case HubConnectionStatus.Reconnecting:
        return 'connecting';
      default:
        return 'disconnected';
    }
  });
  protected readonly statusText = computed(() => texts[this.statusClass()]);
}
