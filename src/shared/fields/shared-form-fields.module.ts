import { NgModule } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatSliderModule } from '@angular/material/slider';
import { AutocompleteChipsModule } from './autocomplete-chips.module';
import { SharedFieldDatepickerModule } from './dates/field-datepicker.component';
import { SharedFieldTimepickerModule } from './dates/field-timepicker.component';
import { SharedFieldColorPickerModule } from './field-color-picker.component';
import { SharedFieldInputModule } from './field-input.component';
import { SharedFieldSelectModule } from './field-select.component';
import { SharedFieldToggleModule } from './field-toggle.component';
import { SharedFormModule } from './shared-form.module';
import { SharedCommonModule } from '~/shared/widget-sets/shared-common.module';

/** For screens that use most of the fields; one that uses a few imports their own modules and stays light. */
@NgModule({
  exports: [
    AutocompleteChipsModule,
    MatButtonModule,
    MatSliderModule,
    SharedCommonModule,
    SharedFieldColorPickerModule,
    SharedFieldDatepickerModule,
    SharedFieldInputModule,
    SharedFieldSelectModule,
    SharedFieldTimepickerModule,
    SharedFieldToggleModule,
    SharedFormModule,
  ],
})
export class SharedFormFieldsModules {}
