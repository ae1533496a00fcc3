import { NgModule } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatAutocompleteModule } from '@angular/material/autocomplete';
import { MatChipsModule } from '@angular/material/chips';
import { MatFormFieldModule } from '@angular/material/form-field';
import { AutocompleteChipsComponent } from './autocomplete-chips.component';
import { PipesModule } from '~/core/pipes/pipes.module';

@NgModule({
  imports: [AutocompleteChipsComponent],
  exports: [
    AutocompleteChipsComponent,
    MatAutocompleteModule,
    MatChipsModule,
    MatFormFieldModule,
    PipesModule,
    ReactiveFormsModule,
  ],
})
export class AutocompleteChipsModule {}
