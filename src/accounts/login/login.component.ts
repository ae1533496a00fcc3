import { Location } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  Injector,
  type OnDestroy,
  type OnInit,
  afterNextRender,
  afterRenderEffect,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { select } from '@ngxs/store';
import { catchError, filter, map, merge, of, take, throwError } from 'rxjs';
import { BaseLoginForm } from './base-login-form';
import { SignInFieldsComponent } from './sign-in-fields.component';
import { LogoComponent } from '~/accounts/page-form/logo.component';
import { Failures } from '~/core/api/failures';
import { isRefusal } from '~/core/api/is-refusal';
import { AppConstants } from '~/core/build/app-constants';
import { LocalStorageService } from '~/core/build/local-storage.service';
import { PlatformSelectors } from '~/core/layout/platform.selectors';
import type { CurrentUser } from '~/core/models/current-user';
import { OpenTabsService } from '~/core/navigation/open-tabs.service';
import { AppConfigurationState } from '~/core/session/app-configuration.state';
import { KeptWork } from '~/core/session/kept-work';
import { ProfileResolver } from '~/core/session/profile.resolver';
import { CloseErrorToastrs, ShowSuccessToastr } from '~/core/toasts/toast-notification.actions';
import { IpcService } from '~/hub/ipc/ipc.service';
import { AppLifecycle } from '~/native/app-lifecycle';

@Component({
  selector: 'login',
  imports: [LogoComponent, MatButton, ReactiveFormsModule, RouterLink, SignInFieldsComponent, TranslatePipe],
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
  private readonly failures = inject(Failures);
  private readonly lifecycle = inject(AppLifecycle);
  private readonly translate = inject(TranslateService);
  private readonly fields = viewChild.required(SignInFieldsComponent);
  private readonly hasNotice = signal(false);
  private closeNotice?: () => void;
  /** Of who comes from an invitation, and need not be the one whom this browser remembers. */
  private readonly invitedEmail = (inject(Location).getState() as { email?: string } | null)?.email;

  protected readonly isAutoLogin = signal(false);
  protected readonly isWorkKept = KeptWork.isThere();
  protected readonly areUploadsLost = KeptWork.lacksUploads();
  protected readonly allowSelfRegister$ = select(AppConfigurationState.allowSelfRegistration);
  protected readonly isSentAsItStands = toSignal(
    this.loginForm.events.pipe(map(() => this.loginForm.pristine && this.loginForm.valid)),
    { initialValue: false },
  );

  constructor() {
    super();
    const ipc = inject(IpcService);
    inject(OpenTabsService)
      .personArrived.pipe(
        filter(() => this.isUntouched()),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.loginAutomatically());
    afterNextRender(() => ipc.ready());
    afterRenderEffect(() => {
      if (!this.isAutoLogin() && !this.hasNotice()) this.offerFirstField();
    });
  }

  ngOnInit() {
    const isAccountRemoved = LocalStorageService.getAndClearRemovedAccountInfo();
    if (this.invitedEmail) this.loginForm.patchValue({ userName: this.invitedEmail });
    // A phone keeps the session itself.
    if (AppConstants.isNative || LocalStorageService.getRememberMe() === 'true') this.loginAutomatically();
    if (isAccountRemoved) this.showNotice();
    if (LocalStorageService.getAndClearPasswordReset()) this.confirmPasswordReset();
  }

  ngOnDestroy() {
    this.closeNotice?.();
  }

  protected override isFor({ email }: CurrentUser) {
    return !this.invitedEmail || email?.toLowerCase() === this.invitedEmail.toLowerCase();
  }

  protected override stay() {
    super.stay();
    this.isAutoLogin.set(false);
  }

  /** A pressed button loses the focus while it is disabled. */
  protected override onFailure(failure: { status?: number }) {
    super.onFailure(failure);
    if (document.activeElement?.matches('body, [type=submit]')) this.fields().focusPassword();
  }

  /** On a phone the keyboard would cover the page. */
  private offerFirstField() {
    if (this.store.selectSnapshot(PlatformSelectors.isMobile)) return;
    if (document.activeElement !== document.body) return;
    if (this.invitedEmail) this.fields().focusPassword();
    else this.fields().focusUserName();
  }

  /** Only the background shows until the server has said whether the session still holds. */
  private loginAutomatically() {
    this.isAutoLogin.set(true);
    this.profile
      .resolve()
      .pipe(
        // Only who may be signed in, and can't be recognised now, hears why there is a form.
        catchError(failure => (isRefusal(failure) ? of(null) : throwError(() => failure))),
        this.failures.say('TOASTR_NOTIFICATION.PAGE_FAILED', { keyWins: true }),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe({
        next: user => (user && this.isFor(user) ? this.onUser(user) : this.isAutoLogin.set(false)),
        error: () => {
          this.isAutoLogin.set(false);
          this.awaitNetwork();
        },
      });
  }

  /** Until then nobody knows whether the session holds. */
  private awaitNetwork() {
    merge(this.lifecycle.online(), this.lifecycle.resumed())
      .pipe(
        filter(() => this.isUntouched()),
        take(1),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(() => {
        this.store.dispatch(new CloseErrorToastrs());
        this.loginAutomatically();
      });
  }

  /** Whoever has begun to sign in goes on with that. */
  private isUntouched() {
    return !Object.values(this.loginForm.value).some(Boolean);
  }

  private confirmPasswordReset() {
    this.translate
      .get('TOASTR_NOTIFICATION.PASSWORD_SAVED')
      .subscribe(text => this.store.dispatch(new ShowSuccessToastr(text)));
  }

  private async showNotice() {
    this.hasNotice.set(true);
    const { DeletedAccountInfoDialogComponent } = await import('./deleted-account-info-dialog.component');
    if (this.destroyRef.destroyed) return;
    const notice = DeletedAccountInfoDialogComponent.open(this.injector);
    this.closeNotice = () => notice.close();
    notice.afterClosed().subscribe(() => this.hasNotice.set(false));
  }
}
