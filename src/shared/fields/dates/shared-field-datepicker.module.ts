import { NgModule } from '@angular/core';
import { FieldDatepickerComponent } from './field-datepicker.component';

@NgModule({ imports: [FieldDatepickerComponent], exports: [FieldDatepickerComponent] })
export class SharedFieldDatepickerModule {}
