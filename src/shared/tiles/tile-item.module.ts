import { NgModule } from '@angular/core';
import { TileItemMenuComponent } from './tile-item-menu.component';
import { TileItemComponent } from './tile-item.component';

const tileItem = [TileItemComponent, TileItemMenuComponent];

@NgModule({ imports: tileItem, exports: tileItem })
export class TileItemModule {}
