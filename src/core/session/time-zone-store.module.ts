import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { TimeZoneState } from './time-zone.state';

@NgModule({ providers: [provideStates([TimeZoneState])] })
export class TimeZoneStoreModule {}
