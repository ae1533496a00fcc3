import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { SynchronizationState } from './synchronization.state';
import { assertImportedOnce } from '~/core/start/imported-once';

/** For the signed-in areas: nothing is synchronized before one of them is open. */
@NgModule({ providers: [provideStates([SynchronizationState])] })
export class SynchronizationModule {
  constructor() {
    assertImportedOnce(SynchronizationModule, 'SynchronizationModule');
  }
}
