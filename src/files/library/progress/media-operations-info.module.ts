import { NgModule } from '@angular/core';
import { MediaOperationsInfoComponent } from './media-operations-info.component';
import { FileManagerStateModule } from '~/files/data/file-manager-state.module';

@NgModule({ imports: [FileManagerStateModule, MediaOperationsInfoComponent], exports: [MediaOperationsInfoComponent] })
export class MediaOperationsInfoModule {}
