import { NgModule } from '@angular/core';
import { EntryMenuComponent } from './entry-menu.component';
import { FileTileComponent } from './file-tile.component';

@NgModule({ imports: [EntryMenuComponent, FileTileComponent], exports: [EntryMenuComponent, FileTileComponent] })
export class FileTileModule {}
