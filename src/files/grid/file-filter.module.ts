import { NgModule } from '@angular/core';
import { FileFilterComponent } from './file-filter.component';

@NgModule({ imports: [FileFilterComponent], exports: [FileFilterComponent] })
export class FileFilterModule {}
