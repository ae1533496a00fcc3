import { NgModule } from '@angular/core';
import { FieldTimepickerComponent } from './field-timepicker.component';

@NgModule({ imports: [FieldTimepickerComponent], exports: [FieldTimepickerComponent] })
export class SharedFieldTimepickerModule {}
