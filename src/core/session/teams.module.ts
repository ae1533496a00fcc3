import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { TeamsState } from './teams.state';
import { assertImportedOnce } from '~/core/start/imported-once';

@NgModule({ providers: [provideStates([TeamsState])] })
export class TeamsModule {
  constructor() {
    assertImportedOnce(TeamsModule, 'TeamsModule');
  }
}
