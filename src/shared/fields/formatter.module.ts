import { NgModule } from '@angular/core';
import { FormatterDirective } from './formatter.directive';

@NgModule({ imports: [FormatterDirective], exports: [FormatterDirective] })
export class FormatterModule {}
