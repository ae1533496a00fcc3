import { NgModule } from '@angular/core';
import { InfoPanelComponent } from './info-panel.component';

@NgModule({ imports: [InfoPanelComponent], exports: [InfoPanelComponent] })
export class InfoPanelModule {}
