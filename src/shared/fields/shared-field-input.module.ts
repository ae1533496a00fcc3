import { NgModule } from '@angular/core';
import { FieldInputComponent } from './field-input.component';

@NgModule({ imports: [FieldInputComponent], exports: [FieldInputComponent] })
export class SharedFieldInputModule {}
