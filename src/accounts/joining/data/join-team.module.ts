import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { JoinTeamState } from './join-team.state';
import { assertImportedOnce } from '~/core/start/imported-once';

@NgModule({ providers: [provideStates([JoinTeamState])] })
export class JoinTeamModule {
  constructor() {
    assertImportedOnce(JoinTeamModule, 'JoinTeamModule');
  }
}
