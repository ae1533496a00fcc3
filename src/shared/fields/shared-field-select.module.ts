import { NgModule } from '@angular/core';
import { FieldSelectComponent } from './field-select.component';

@NgModule({ imports: [FieldSelectComponent], exports: [FieldSelectComponent] })
export class SharedFieldSelectModule {}
