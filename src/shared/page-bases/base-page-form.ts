import { Directive, inject } from '@angular/core';
import { type FormArray, FormBuilder, type FormGroup } from '@angular/forms';
import { askBeforeUnload } from './ask-before-unload';
import type { EditPage } from './page-loss';
import { BaseComponent } from '~/core/store/base.component';

/** A page that keeps its edits in one form. It is asked when it is left, not when the team changes. */
@Directive()
export abstract class BasePageForm extends BaseComponent implements EditPage {
  protected readonly fb = inject(FormBuilder);

  pageForm?: FormGroup;
  /** Whether joining the team in a role needs approval. */
  roleProgramApprovalFormArray?: FormArray;
  readonly isSaving?: () => boolean;

  constructor() {
    super();
    askBeforeUnload(this);
  }

  haveChanges() {
    return !!this.pageForm?.dirty || !!this.roleProgramApprovalFormArray?.dirty;
  }

  isFormValid() {
    return !!this.pageForm?.valid;
  }

  markFormGroupAsPristine() {
    this.pageForm?.markAsPristine();
  }
}
