import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { HaveChangesState } from './have-changes.state';

@NgModule({ providers: [provideStates([HaveChangesState])] })
export class HaveChangesModule {}
