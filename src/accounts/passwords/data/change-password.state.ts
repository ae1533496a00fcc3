import type { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Action, Selector, State, type StateContext } from '@ngxs/store';
import { tap } from 'rxjs';
import * as ChangePasswordActions from './change-password.actions';
import { namesOldPassword } from './password-rules';
import { Failures } from '~/core/api/failures';
import { serverMessage } from '~/core/api/server-message';
import { AuthorizationApiService } from '~/core/session/authorization-api.service';
import { type FormRecord, emptyFormRecord } from '~/core/store/form-record';
import { ShowSuccessToastr } from '~/core/toasts/toast-notification.actions';

export interface ChangePasswordStateModel {
  /** The server's words about the last change; empty when it succeeded, null once the dialog has reacted. */
  error: string | null;
  /** Holds passwords while the dialog is open: never log it. */
  form: FormRecord<object>;
}

type Context = StateContext<ChangePasswordStateModel>;

@State<ChangePasswordStateModel>({
  name: 'changePassword',
  defaults: { error: null, form: { ...emptyFormRecord, model: {} } },
})
@Injectable()
export class ChangePasswordState {
  static readonly formPath = 'changePassword.form';

  private readonly api = inject(AuthorizationApiService);
  private readonly translate = inject(TranslateService);
  private readonly failures = inject(Failures);

  @Selector()
  static error({ error }: ChangePasswordStateModel) {
    return error;
  }

  @Action(ChangePasswordActions.ChangePassword)
  changePassword(context: Context) {
    const { status, model } = context.getState().form;
    if (status !== 'VALID') return;
    return this.api
      .changePassword(model!)
      .pipe(tap({ next: () => this.onChanged(context), error: failure => this.onFailure(context, failure) }));
  }

  @Action(ChangePasswordActions.ClearErrorData)
  clearErrorData({ patchState }: Context) {
    patchState({ error: null });
  }

  private onChanged({ patchState, dispatch }: Context) {
    patchState({ error: '' });
    dispatch(new ShowSuccessToastr(this.translate.instant('TOASTR_NOTIFICATION.PASSWORD_SAVED')));
  }

  private onFailure({ patchState }: Context, failure: HttpErrorResponse) {
    const error = serverMessage(failure);
    if (error) patchState({ error });
    if (!namesOldPassword(error)) this.failures.tell(failure, 'CHANGE_PASSWORD.FAILED');
  }
}
