import { Injectable, inject } from '@angular/core';
import { AsyncSubject, type Observable, catchError, from, ignoreElements, map, of } from 'rxjs';
import { IpcCommands } from './ipc-commands';
import type { OfflineStore } from './offline/offline-store';
import { SHELL_CHANNEL, type ShellChannel } from './shell-channel';
import type { AvailabilityStatus } from '~/core/enums/people';

/** Talks with the desktop shell and keeps the client's offline store. Outside the shell every operation does nothing. */
@Injectable({ providedIn: 'root' })
export class IpcService {
  private readonly _ipc = inject(SHELL_CHANNEL);
  /** Nothing where no database can be opened. */
  private offlineStore = this._ipc && openOfflineStore();

  on(channel: string, listener: Parameters<ShellChannel['on']>[1]) {
    this._ipc?.on(channel, listener);
  }

  send(channel: string, ...values: unknown[]) {
    this._ipc?.send(channel, ...values);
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
    if (!this._ipc) return;
    try {
      for (const worker of await navigator.serviceWorker.getRegistrations()) await worker.unregister();
      this.send(IpcCommands.reloadPage);
    } catch {
      // The page stays as it is.
    }
  }

  /** Keeps a server's reply; `path` is the one below /api/, with its query. */
  updateOfflineData(path: string, method: string, body: unknown, reply: unknown): Observable<never> {
    return this.withStore(store => store.update(path, method, body, reply)).pipe(ignoreElements());
  }

  /** Answers in the server's place, with null when nothing is stored for the request. */
  getOfflineData(path: string, method: string, body: unknown): Observable<unknown> {
    return this.withStore(store => store.answer(path, method, body)).pipe(map(answer => answer ?? null));
  }

  /** Applies a call of the hub to what is stored. */
  handleHubAction(type: string, args: unknown): Observable<unknown> {
    return this.withStore(store => store.handleHubAction(type, args));
  }

  /** The session is over: nobody is signed in offline any more, and the same person will find the rest again. */
  forgetSession() {
    this.forget(store => store.forgetSession());
  }

  /** Empties the offline store. This page keeps nothing more in it. */
  forgetPerson() {
    this.forget(store => store.forgetPerson());
  }

  /** Emits once nothing that was begun would be cut off by the end of the page. */
  whenSaved(): Observable<unknown> {
    return this.withStore(store => store.whenSaved()).pipe(catchError(() => of(null)));
  }

  /** A store that this page couldn't open may hold what an earlier one has kept: it gets a second try. */
  private forget(work: (store: OfflineStore) => unknown) {
    this.setBadge(0);
    this.offlineStore &&= this.offlineStore.then(store => store ?? openOfflineStore());
    this.withStore(work);
  }

  /** The work starts at once, in the order of the calls, whether or not anybody waits for its end. */
  private withStore(work: (store: OfflineStore) => unknown): Observable<unknown> {
    if (!this.offlineStore) return of(null);
    const end = new AsyncSubject<unknown>();
    from(this.offlineStore.then(store => store && work(store))).subscribe(end);
    return end;
  }
}

async function openOfflineStore() {
  try {
    const { OfflineStore } = await import('./offline/offline-store');
    return await OfflineStore.open();
  } catch {
    return null;
  }
}
