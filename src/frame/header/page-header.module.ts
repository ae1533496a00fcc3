import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { ManageTeamsPageHeaderComponent } from './manage-teams-page-header.component';
import { MobileHeaderComponent } from './mobile-header.component';
import { PageHeaderComponent } from './page-header.component';
import { FeatureSearchState } from '~/frame/data/feature-search.state';
import { HelpPanelModule } from '~/frame/help-panel/help-panel.module';
import { NotificationPanelModule } from '~/notifications/notification-icon.component';

@NgModule({
  imports: [
    HelpPanelModule,
    ManageTeamsPageHeaderComponent,
    MobileHeaderComponent,
    NotificationPanelModule,
    PageHeaderComponent,
  ],
  exports: [ManageTeamsPageHeaderComponent, MobileHeaderComponent, PageHeaderComponent],
  providers: [provideStates([FeatureSearchState])],
})
export class PageHeaderModule {}
