import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { type FormGroup, ReactiveFormsModule } from '@angular/forms';
import { NgxsFormDirective } from '@ngxs/form-plugin';
import { PersonInfoState } from './data/person-info.state';

/** Keeps the card's form and the store in step, whichever view shows. */
@Component({
  selector: 'zel-person-form-binding',
  imports: [NgxsFormDirective, ReactiveFormsModule],
  template: '<ng-container [formGroup]="group()" [ngxsForm]="path" [ngxsFormDebounce]="-1" />',
  host: { hidden: '' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonFormBindingComponent {
  readonly group = input.required<FormGroup>();

  protected readonly path = PersonInfoState.formPath;
}
