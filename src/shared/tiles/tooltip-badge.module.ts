import { NgModule } from '@angular/core';
import { TooltipBadgeComponent } from './tooltip-badge.component';

@NgModule({ imports: [TooltipBadgeComponent], exports: [TooltipBadgeComponent] })
export class TooltipBadgeModule {}
