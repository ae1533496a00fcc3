import { Directive, input } from '@angular/core';
import type { ProgramForm } from '../data/program-form.service';
import type { TemplateListItem } from '~/teams/data/template-list-item';

/** A part of the form of a program. */
@Directive()
export abstract class BaseProgramForm {
  readonly parentFormGroup = input<ProgramForm>();
  readonly programTemplates = input<TemplateListItem[]>([]);
}
