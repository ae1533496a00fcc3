import { FormControl, FormGroup } from '@angular/forms';
import { type ProfileEdits, editableFieldNames, editableFields, editsOf } from './profile-edits';
import type { UserValidationApiService } from '~/accounts/data/user-validation-api.service';
import { Person } from '~/core/models/person';
import { UserProfile } from '~/core/models/user-profile';
import { controlsOf } from '~/shared/fields/controls-of';
import { FormValidators } from '~/shared/validators/form-validators';

export type AccountFormGroup = AccountForm['group'];

/** The person's edits, laid over the profile as it was last read. */
export class AccountForm {
  private profile = new UserProfile();

  readonly group = new FormGroup({ id: new FormControl<string | null>(null), ...controlsOf(editableFields) });

  constructor(validation: UserValidationApiService) {
    this.group.controls.mobile.setValidators(
      FormValidators.unlessStored(() => this.profile.mobile, editableFields.mobile),
    );
    this.group.controls.email.setAsyncValidators(email =>
      FormValidators.emailAlreadyExists(validation, this.profile.id ?? null)(email),
    );
  }

  /** Without a profile there is nothing that could be put right. */
  get needsCorrection() {
    return !!this.profile.id && this.hasErrors;
  }

  /** An address that is still being checked counts as good: the server judges it. */
  get canBeSaved() {
    return !!this.profile.id && this.group.dirty && !this.hasErrors;
  }

  /** The group itself calls itself valid or invalid only once no check is running. */
  private get hasErrors() {
    return Object.values(this.group.controls).some(control => control.invalid);
  }

  /** Replaces only what the person hasn't changed. */
  show(profile: UserProfile) {
    const isFirst = !this.profile.id;
    this.profile = profile;
    this.group.controls.id.setValue(profile.id?.toString() ?? null);
    const edits = editsOf(this.group.value, profile);
    for (const field of editableFieldNames) {
      const control = this.group.controls[field];
      if (control.valid && !(field in edits)) control.markAsPristine();
      else if (control.pristine) control.setValue(profile[field] ?? null);
    }
    // So far the check has taken the person's own address for somebody else's.
    if (isFirst) this.group.controls.email.updateValueAndValidity();
  }

  edit(edits: ProfileEdits) {
    for (const field of editableFieldNames.filter(name => name in edits)) {
      this.group.controls[field].markAsDirty();
      this.group.controls[field].setValue(edits[field]);
    }
  }

  /** Begins anew, with the edits that the server hasn't taken yet. */
  restart(edits: ProfileEdits) {
    this.group.reset();
    this.show(this.profile);
    this.edit(edits);
  }

  /** With every field that the server has sent, also those that the form doesn't know. */
  toPerson() {
    return new Person(Object.assign({}, this.profile, this.group.value as object));
  }
}
