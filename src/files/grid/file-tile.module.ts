import { NgModule } from '@angular/core';
import { FileTileComponent } from './file-tile.component';

@NgModule({ imports: [FileTileComponent], exports: [FileTileComponent] })
export class FileTileModule {}
