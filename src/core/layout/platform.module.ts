import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { PlatformState } from './platform.state';
import { assertImportedOnce } from '~/core/start/imported-once';

@NgModule({ providers: [provideStates([PlatformState])] })
export class PlatformModule {
  constructor() {
    assertImportedOnce(PlatformModule, 'PlatformModule');
  }
}
