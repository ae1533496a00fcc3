import { NgModule } from '@angular/core';
import { FieldColorPickerComponent } from './field-color-picker.component';

@NgModule({ imports: [FieldColorPickerComponent], exports: [FieldColorPickerComponent] })
export class SharedFieldColorPickerModule {}
