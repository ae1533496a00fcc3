import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { NotificationsByFeatureState } from './notifications-by-feature.state';
import { assertImportedOnce } from '~/core/start/imported-once';

@NgModule({ providers: [provideStates([NotificationsByFeatureState])] })
export class NotificationsByFeatureModule {
  constructor() {
    assertImportedOnce(NotificationsByFeatureModule, 'NotificationsByFeatureModule');
  }
}
