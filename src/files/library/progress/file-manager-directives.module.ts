import { NgModule } from '@angular/core';
import { DropDocumentDirective } from './drop-document.directive';

@NgModule({ imports: [DropDocumentDirective], exports: [DropDocumentDirective] })
export class FileManagerDirectivesModule {}
