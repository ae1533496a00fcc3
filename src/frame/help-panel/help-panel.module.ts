import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { HelpPanelComponent } from './help-panel.component';
import { HelpPanelState } from '~/core/layout/help-panel.state';

@NgModule({
  imports: [HelpPanelComponent],
  exports: [HelpPanelComponent],
  providers: [provideStates([HelpPanelState])],
})
export class HelpPanelModule {}
