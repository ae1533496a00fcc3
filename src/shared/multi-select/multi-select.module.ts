import { NgModule } from '@angular/core';
import { MultiSelectDirective } from './multi-select.directive';

@NgModule({ imports: [MultiSelectDirective], exports: [MultiSelectDirective] })
export class MultiSelectModule {}
