import { FormControl, type ValidatorFn, Validators } from '@angular/forms';
import type { RelationType } from '~/core/enums/people';
import type { Relation } from '~/core/models/relation';
import { FormValidators } from '~/shared/validators/form-validators';

type Text = string | null | undefined;

export interface ContactEmailRules {
  isRequired?: boolean;
  /** Of the person whose contact this is. */
  ownerEmail?: Text;
  /** Of that person's other contacts. */
  takenEmails?: Text[];
}

/** The controls of every contact dialog, with their rules; `zel-contact-field` has the messages. */
export class ContactControls {
  static email(value: Text, { isRequired, ownerEmail = null, takenEmails = [] }: ContactEmailRules = {}) {
    return textControl(value, [
      ...(isRequired ? [Validators.required] : []),
      FormValidators.emailValidator(),
      FormValidators.ownEmailValidator(ownerEmail),
      FormValidators.emailExistValidator(takenEmails.map(email => email ?? null)),
    ]);
  }

  /** A first or a last name. */
  static personName(value?: Text) {
    return textControl(value, [Validators.required, FormValidators.noWhitespaceValidator]);
  }

  /** Who the contact is. Whoever has the e-mail brings their own. */
  static details(contact: Partial<Relation>) {
    return {
      firstName: this.personName(contact.firstName),
      lastName: this.personName(contact.lastName),
      middleName: textControl(contact.middleName, []),
      phoneNumber: this.phoneNumber(contact.phoneNumber),
    };
  }

  static phoneNumber(value?: Text) {
    return textControl(value, [FormValidators.unlessStored(() => value, [FormValidators.patternMobile()])]);
  }

  static relationship(value?: RelationType | null) {
    return new FormControl(value ?? null, Validators.required);
  }
}

function textControl(value: Text, validators: ValidatorFn[]) {
  return new FormControl(value ?? '', { nonNullable: true, validators });
}
