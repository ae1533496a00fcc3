import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { type PersonForm, SelfRegistrationStep } from './self-registration-forms';
import { FirstFocusDirective } from '~/accounts/page-form/first-focus.directive';
import { FormatterDirective } from '~/shared/fields/formatter.directive';
import { PhoneFormatter } from '~/shared/validators/phone-formatter';

@Component({
  selector: 'self-registration-person-form',
  imports: [
    FirstFocusDirective,
    FormatterDirective,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './self-registration-person-form.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelfRegistrationPersonFormComponent {
  readonly personForm = input.required<PersonForm>();
  readonly completeDenied = input(false);
  readonly isRegistering = input(false);
  readonly goToStep = output<SelfRegistrationStep>();

  protected readonly formatPhone = PhoneFormatter.mobile;

  protected submitPersonForm() {
    if (this.personForm().valid) this.goToStep.emit(SelfRegistrationStep.Login);
    else this.personForm().markAllAsTouched();
  }
}
