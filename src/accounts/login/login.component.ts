import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  Injector,
  type OnDestroy,
  type OnInit,
  afterNextRender,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatFormField, MatLabel, MatSuffix } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatInput } from '@angular/material/input';
import { RouterLink } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { select } from '@ngxs/store';
import { map } from 'rxjs';
import { BaseLoginForm, isRefusal } from './base-login-form';
import { LogoComponent } from '~/accounts/page-form/logo.component';
import { AppConstants } from '~/core/build/app-constants';
import { LocalStorageService } from '~/core/build/local-storage.service';
import { AppConfigurationState } from '~/core/session/app-configuration.state';
import { ProfileResolver } from '~/core/session/profile.resolver';
import { ShowErrorToastr } from '~/core/toasts/toast-notification.actions';
import { IpcService } from '~/hub/ipc/ipc.service';

@Component({
  selector: 'login',
  imports: [
    LogoComponent,
    MatButton,
    MatFormField,
    MatIcon,
    MatIconButton,
    MatInput,
    MatLabel,
    MatSuffix,
    ReactiveFormsModule,
    RouterLink,
    TranslatePipe,
  ],
  templateUrl: './login.component.html',
  styleUrl: './login.component.scss',
  host: {
    class: 'hidden', // from the first moment, in which the binding does not hold yet
    '[class.hidden]': 'isAutoLogin()',
    style: 'background-image: url(assets/background-auth.png)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoginComponent extends BaseLoginForm implements OnInit, OnDestroy {
  private readonly profile = inject(ProfileResolver);
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);
  private readonly password = viewChild.required<ElementRef<HTMLInputElement>>('password');
  private isDestroyed = false;
  private closeNotice?: () => void;

  protected readonly isAutoLogin = signal(false);
  protected readonly isPasswordVisible = signal(false);
  protected readonly allowSelfRegister$ = select(AppConfigurationState.allowSelfRegistration);
  protected readonly isSentAsItStands = toSignal(
    this.loginForm.events.pipe(map(() => this.loginForm.pristine && this.loginForm.valid)),
    { initialValue: false },
  );

  constructor() {
    super();
    const ipc = inject(IpcService);
    afterNextRender(() => ipc.ready());
  }

  override ngOnInit() {
    const isAccountRemoved = LocalStorageService.getAndClearRemovedAccountInfo();
    super.ngOnInit();
    // A phone keeps the session itself.
    if (AppConstants.isNative || LocalStorageService.getRememberMe() === 'true') this.loginAutomatically();
    if (isAccountRemoved) this.showNotice();
  }

  override ngOnDestroy() {
    super.ngOnDestroy();
    this.isDestroyed = true;
    this.closeNotice?.();
  }

  protected override stay() {
    super.stay();
    this.isAutoLogin.set(false);
  }

  /** A pressed button loses the focus while it is disabled. */
  protected override onFailure(failure: { status?: number }) {
    super.onFailure(failure);
    if (document.activeElement?.matches('body, [type=submit]')) this.password().nativeElement.focus();
  }

  /** Only the background shows until the server has said whether the session still holds. */
  private loginAutomatically() {
    this.isAutoLogin.set(true);
    this.subscriptions.push(
      this.profile.resolve().subscribe({
        next: user => (user ? this.onUser(user) : this.isAutoLogin.set(false)),
        error: failure => this.giveUpAutoLogin(failure),
      }),
    );
  }

  /** Whoever is signed in, and only can't be recognised now, hears why there is a form. */
  private giveUpAutoLogin(failure: { status?: number }) {
    this.isAutoLogin.set(false);
    if (isRefusal(failure)) return;
    this.store.dispatch(new ShowErrorToastr(this.translate.instant('TOASTR_NOTIFICATION.PAGE_FAILED')));
  }

  private async showNotice() {
    const { DeletedAccountInfoDialogComponent } = await import('./deleted-account-info-dialog.component');
    if (this.isDestroyed) return;
    const notice = DeletedAccountInfoDialogComponent.open(this.injector);
    this.closeNotice = () => notice.close();
  }
}
