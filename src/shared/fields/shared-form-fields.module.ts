import { NgModule } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatSliderModule } from '@angular/material/slider';
import { AutocompleteChipsModule } from './autocomplete-chips.module';
import { SharedFieldDatepickerModule } from './dates/shared-field-datepicker.module';
import { SharedFieldTimepickerModule } from './dates/shared-field-timepicker.module';
import { SharedFieldColorPickerModule } from './shared-field-color-picker.module';
import { SharedFieldInputModule } from './shared-field-input.module';
import { SharedFieldSelectModule } from './shared-field-select.module';
import { SharedFieldToggleModule } from './shared-field-toggle.module';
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
