import { NgModule } from '@angular/core';
import { RouterModule, mapToCanActivate, mapToCanDeactivate, mapToResolve } from '@angular/router';
import { provideStates } from '@ngxs/store';
import { ConfigurationPageComponent } from './configuration-page.component';
import { ConfigurationResolver } from './data/configuration.resolver';
import { GlobalConfigurationState } from './data/global-configuration.state';
import { PrimaryMenuItem } from '~/frame/data/primary-menu-item';
import { PrimaryMenuItemGuard } from '~/frame/guards/primary-menu-item.guard';
import { UnsavedChangesGuard } from '~/shared/page-bases/unsaved-changes.guard';

@NgModule({
  imports: [
    RouterModule.forChild([
      {
        path: '',
        component: ConfigurationPageComponent,
        data: { primaryMenuItem: PrimaryMenuItem.Features },
        canActivate: mapToCanActivate([PrimaryMenuItemGuard]),
        canDeactivate: mapToCanDeactivate([UnsavedChangesGuard]),
        resolve: { configuration: mapToResolve(ConfigurationResolver) },
      },
    ]),
  ],
  providers: [provideStates([GlobalConfigurationState])],
})
export class ConfigurationModule {}
