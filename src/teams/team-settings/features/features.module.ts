import { NgModule } from '@angular/core';
import { RouterModule, mapToCanActivate, mapToCanDeactivate, mapToResolve } from '@angular/router';
import { provideStates } from '@ngxs/store';
import { ProgramFeaturesResolver } from './data/program-features.resolver';
import { ProgramFeaturesState } from './data/program-features.state';
import { FeaturesLeaveGuard } from './features-leave.guard';
import { FeaturesPageComponent } from './features-page.component';
import { PrimaryMenuItem } from '~/frame/data/primary-menu-item';
import { PrimaryMenuItemGuard } from '~/frame/guards/primary-menu-item.guard';

@NgModule({
  imports: [
    RouterModule.forChild([
      {
        path: '',
        component: FeaturesPageComponent,
        data: { primaryMenuItem: PrimaryMenuItem.Features },
        canActivate: mapToCanActivate([PrimaryMenuItemGuard]),
        canDeactivate: mapToCanDeactivate([FeaturesLeaveGuard]),
        resolve: { programFeatures: mapToResolve(ProgramFeaturesResolver) },
      },
    ]),
  ],
  providers: [provideStates([ProgramFeaturesState]), FeaturesLeaveGuard],
})
export class FeaturesModule {}
