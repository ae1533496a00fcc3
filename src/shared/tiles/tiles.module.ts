import { NgModule } from '@angular/core';
import { TileIconComponent } from './tile-icon.component';
import { TileMenuComponent } from './tile-menu.component';
import { TileTypeDateComponent } from './tile-type-date.component';
import { TileTypeIconComponent } from './tile-type-icon.component';
import { TooltipBadgeModule } from './tooltip-badge.component';

const tiles = [TileIconComponent, TileMenuComponent, TileTypeDateComponent, TileTypeIconComponent];

@NgModule({ imports: [tiles, TooltipBadgeModule], exports: [tiles, TooltipBadgeModule] })
export class TilesModule {}
