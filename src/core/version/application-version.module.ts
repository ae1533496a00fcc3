import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { ApplicationVariablesState } from './application-variables.state';

@NgModule({ providers: [provideStates([ApplicationVariablesState])] })
export class ApplicationVersionModule {}
