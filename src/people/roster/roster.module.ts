import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { RosterState } from './data/roster.state';
import { RosterRoutingModule } from './roster-routing.module';
import { UserAdvancedInfoModule } from '~/people/person-card/user-advanced-info.module';
import { GenerateOperationsInfoModule } from '~/shared/toolbars/generate-operations-info.module';

@NgModule({
  imports: [GenerateOperationsInfoModule, RosterRoutingModule, UserAdvancedInfoModule],
  providers: [provideStates([RosterState])],
})
export class RosterModule {}
