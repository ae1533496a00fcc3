import { Injectable, inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { OfflineData } from '../offline-data';
import { RealmSyncApiService } from '~/hub/synchronization/realm-sync-api.service';
import { RealmSyncExecute } from '~/hub/synchronization/realm-sync.actions';

@Injectable()
export class PhoneOfflineData extends OfflineData {
  private readonly store = inject(Store);
  private readonly api = inject(RealmSyncApiService);

  send(method: string, args?: unknown) {
    return this.store.dispatch(new RealmSyncExecute(method, args));
  }

  actions(method: string, args?: unknown) {
    return [new RealmSyncExecute(method, args)];
  }

  execute(method: string, args?: unknown) {
    return this.api.execute(method, args);
  }

  reportHubConnection(_isConnected: boolean) {}
}
