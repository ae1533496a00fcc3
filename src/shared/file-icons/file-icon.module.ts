import { NgModule } from '@angular/core';
import { FileIconComponent } from './file-icon.component';
import { FileIconPipe } from './file-icon.pipe';

@NgModule({ imports: [FileIconComponent, FileIconPipe], exports: [FileIconComponent, FileIconPipe] })
export class FileIconModule {}
