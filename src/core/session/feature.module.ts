import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { FeatureState } from './features.state';
import { assertImportedOnce } from '~/core/start/imported-once';

@NgModule({ providers: [provideStates([FeatureState])] })
export class FeatureModule {
  constructor() {
    assertImportedOnce(FeatureModule, 'FeatureModule');
  }
}
