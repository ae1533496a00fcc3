import { Injectable, type OnDestroy } from '@angular/core';

const broadcastChannelName = 'website_tabs';
const websiteOpened = 'opened';

/** Only the tab that was opened last shows desktop notices. */
@Injectable({ providedIn: 'root' })
export class OpenTabsService implements OnDestroy {
  lastOpenedTab = true;
  private readonly channel = 'BroadcastChannel' in window ? new BroadcastChannel(broadcastChannelName) : null;

  constructor() {
    if (!this.channel) return;
    this.channel.onmessage = ({ data }) => {
      if (data === websiteOpened) this.lastOpenedTab = false;
    };
    this.channel.postMessage(websiteOpened);
  }

  ngOnDestroy() {
    this.channel?.close();
  }
}
