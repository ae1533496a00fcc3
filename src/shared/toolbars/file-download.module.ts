import { NgModule } from '@angular/core';
import { FileDownloadDirective } from './file-download.directive';

@NgModule({ imports: [FileDownloadDirective], exports: [FileDownloadDirective] })
export class FileDownloadModule {}
