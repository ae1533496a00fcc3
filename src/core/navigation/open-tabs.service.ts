import { Injectable, type OnDestroy } from '@angular/core';
import { Subject } from 'rxjs';

const broadcastChannelName = 'website_tabs';
const websiteOpened = 'opened';

/** The browser's other tabs of this client, which share its session. Only the newest shows desktop notices. */
@Injectable({ providedIn: 'root' })
export class OpenTabsService implements OnDestroy {
  lastOpenedTab = true;
  /** Another tab has given the session to somebody else. */
  readonly personReplaced = new Subject<void>();
  /** Somebody has signed in in another tab, and nobody in this one. */
  readonly personArrived = new Subject<void>();
  private personId: number | null = null;
  private readonly channel = 'BroadcastChannel' in window ? new BroadcastChannel(broadcastChannelName) : null;

  constructor() {
    if (!this.channel) return;
    this.channel.onmessage = ({ data }) => {
      if (data === websiteOpened) this.lastOpenedTab = false;
      else if (this.personId && data !== this.personId) this.personReplaced.next();
      else if (!this.personId && data) this.personArrived.next();
    };
  }

  /** Whose session it is now; null for one with which no other tab may go on. */
  announce(personId: number | null) {
    if (personId && personId === this.personId) return;
    this.personId = personId;
    this.channel?.postMessage(websiteOpened);
    this.channel?.postMessage(personId);
  }

  ngOnDestroy() {
    this.channel?.close();
  }
}
