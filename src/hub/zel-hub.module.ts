import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { BridgeState } from './bridge.state';
import { HubState } from './hub.state';
import { RealmSyncState } from './synchronization/realm-sync.state';
import { assertImportedOnce } from '~/core/start/imported-once';

@NgModule({ providers: [provideStates([BridgeState, HubState, RealmSyncState])] })
export class ZelHubModule {
  constructor() {
    assertImportedOnce(ZelHubModule, 'ZelHubModule');
  }
}
