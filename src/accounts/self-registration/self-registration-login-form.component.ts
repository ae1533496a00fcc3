import { ChangeDetectionStrategy, Component, afterNextRender, viewChild } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseLoginForm } from '~/accounts/login/base-login-form';
import { SignInFieldsComponent } from '~/accounts/login/sign-in-fields.component';

@Component({
  selector: 'self-registration-login-form',
  imports: [MatButton, ReactiveFormsModule, SignInFieldsComponent, TranslatePipe],
  template: `
    <form [formGroup]="loginForm" (ngSubmit)="login()">
      <zel-sign-in-fields
        forgotPasswordId="self-registration-login-forgot-password"
        passwordId="self-registration-login-form-password-input"
        userNameId="self-registration-login-form-username-input"
        [form]="loginForm"
      />
      <span class="spacer"></span>
      <div class="form-actions">
        <button
          matButton="filled"
          class="w-100"
          id="self-registration-login-form-signin-btn"
          type="submit"
          disabledInteractive
          [disabled]="isLoginProcessing()"
        >
          {{ 'LOGIN.SIGN_IN' | translate }}
        </button>
      </div>
    </form>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelfRegistrationLoginFormComponent extends BaseLoginForm {
  private readonly fields = viewChild.required(SignInFieldsComponent);

  constructor() {
    super();
    afterNextRender(() => this.fields().focusUserName());
  }
}
