import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { AuthState } from './auth.state';
import { CurrentTeamState } from './current-team.state';
import { CurrentUserState } from './current-user.state';

@NgModule({ providers: [provideStates([AuthState, CurrentTeamState, CurrentUserState])] })
export class SessionModule {}
