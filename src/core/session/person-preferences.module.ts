import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { PersonPreferencesState } from './person-preferences.state';

@NgModule({ providers: [provideStates([PersonPreferencesState])] })
export class PersonPreferencesModule {}
