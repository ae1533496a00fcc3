import { NgModule } from '@angular/core';
import { FolderTileComponent } from './folder-tile.component';

@NgModule({ imports: [FolderTileComponent], exports: [FolderTileComponent] })
export class FolderTileModule {}
