import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { type FormGroup, ReactiveFormsModule } from '@angular/forms';
import { NgxsFormDirective } from '@ngxs/form-plugin';
import { PersonInfoState } from './data/person-info.state';

/** Synchronises the form of a person's card with the store, both while the card is being edited and while it isn't. */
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
