import { Directive, input } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import type { ProgramLocation } from '~/core/models/program-location';

/** The part of a form that edits a team's address. */
@Directive()
export abstract class BaseLocationForm {
  readonly programLocation = input<ProgramLocation | null>();
  /** Holds the controls of the address, named after its fields. */
  readonly parentFormGroup = input.required<FormGroup>();
  /** The tab positions of the fields count from here. */
  readonly tabStartIndex = input(0);
}
