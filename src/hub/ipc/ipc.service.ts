import { Injectable, inject } from '@angular/core';
import { EMPTY, type Observable, of } from 'rxjs';
import { IpcCommands } from './ipc-commands';
import { SHELL_CHANNEL } from './shell-channel';
import type { AvailabilityStatus } from '~/core/enums/people';

/** Talks with the desktop shell; outside of it every operation does nothing. */
@Injectable({ providedIn: 'root' })
export class IpcService {
  private readonly channel = inject(SHELL_CHANNEL);

  send(channel: string, ...values: unknown[]) {
    this.channel?.send(channel, ...values);
  }

  ready() {
    this.send(IpcCommands.ready);
  }

  updateStatus(status: AvailabilityStatus) {
    this.send(IpcCommands.updateStatus, status);
  }

  setBadge(count: number) {
    this.send(IpcCommands.setBadge, count);
  }

  showAndFocus() {
    this.send(IpcCommands.showAndFocus);
  }

  /** Service workers would hand out the old page again. */
  async reloadPage() {
    if (!this.channel) return;
    try {
      for (const worker of await navigator.serviceWorker.getRegistrations()) await worker.unregister();
      this.send(IpcCommands.reloadPage);
    } catch {
      // The page stays as it is.
    }
  }

  updateOfflineData(_path: string, _method: string, _body: unknown, _reply: unknown): Observable<void> {
    return EMPTY;
  }

  /** Answers with null when nothing is stored for the request. */
  getOfflineData(_path: string, _method: string, _body: unknown): Observable<unknown> {
    return of(null);
  }
}
