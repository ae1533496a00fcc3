import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { SynchronizationState } from './synchronization.state';
import { assertImportedOnce } from '~/core/start/imported-once';

@NgModule({ providers: [provideStates([SynchronizationState])] })
export class SynchronizationModule {
  constructor() {
    assertImportedOnce(SynchronizationModule, 'SynchronizationModule');
  }
}
