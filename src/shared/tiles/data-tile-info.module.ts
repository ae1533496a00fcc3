import { NgModule } from '@angular/core';
import { DataTileInfoComponent } from './data-tile-info.component';

@NgModule({ imports: [DataTileInfoComponent], exports: [DataTileInfoComponent] })
export class DataTileInfoModule {}
