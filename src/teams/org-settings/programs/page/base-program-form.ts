import { Directive, input } from '@angular/core';
import type { ProgramForm } from '../data/program-form.service';
import type { TemplateListItem } from '~/teams/data/template-list-item';

/** Base class of components with some fields of the form in which a team ("program") is created or edited. */
@Directive()
export abstract class BaseProgramForm {
  readonly parentFormGroup = input<ProgramForm>();
  readonly programTemplates = input<TemplateListItem[]>([]);
}
