import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { NavigationState } from './navigation.state';
import { assertImportedOnce } from '~/core/start/imported-once';

@NgModule({ providers: [provideStates([NavigationState])] })
export class NavigationModule {
  constructor() {
    assertImportedOnce(NavigationModule, 'NavigationModule');
  }
}
