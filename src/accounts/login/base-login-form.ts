import { DestroyRef, Directive, computed, effect, inject, signal, untracked } from '@angular/core';
import { FormBuilder, Validators } from '@angular/forms';
import { Router } from '@angular/router';
import { Store, select } from '@ngxs/store';
import { RedirectAfterSuccessLogin } from '~/accounts/data/login.actions';
import { isRefusal } from '~/core/api/is-refusal';
import { AppConstants } from '~/core/build/app-constants';
import { LocalStorageService } from '~/core/build/local-storage.service';
import type { CurrentUser } from '~/core/models/current-user';
import { Login } from '~/core/session/current-user.actions';
import { CurrentUserState } from '~/core/session/current-user.state';
import { CloseErrorToastrs } from '~/core/toasts/toast-notification.actions';

/** Base of every form that signs a person in with a password. */
@Directive()
export abstract class BaseLoginForm {
  protected readonly store = inject(Store);
  protected readonly destroyRef = inject(DestroyRef);

  readonly loginForm = inject(FormBuilder).nonNullable.group({
    userName: ['', Validators.required],
    password: ['', Validators.required],
  });
  readonly isLoginProcessing = signal(false);
  private isRedirected = false;

  private readonly router = inject(Router);
  private readonly user = select(CurrentUserState.user);
  /** Whoever is recognised here may have turned to a page already. */
  private readonly isBoundElsewhere = computed(() => {
    const next = this.router.currentNavigation();
    return !!next && `${next.finalUrl ?? next.extractedUrl}` !== this.router.url;
  });

  constructor() {
    effect(() => {
      const user = this.user();
      if (!this.isBoundElsewhere()) untracked(() => this.onUser(user));
    });
  }

  login() {
    if (!this.loginForm.valid || this.isLoginProcessing()) return;
    this.loginForm.markAsPristine();
    this.isLoginProcessing.set(true);
    this.isRedirected = false;
    const { userName, password } = this.loginForm.getRawValue();
    this.store
      .dispatch(new Login({ userName: userName.trim(), password, rememberMe: true }))
      .subscribe({ error: failure => this.onFailure(failure) });
  }

  /** The person's record changes again right after the sign-in; only its first arrival leads away. */
  protected onUser(user: CurrentUser | null) {
    if (!user) {
      this.isLoginProcessing.set(false);
      this.isRedirected = false;
      return;
    }
    if (this.isRedirected || this.isBoundElsewhere() || !(this.isLoginProcessing() || this.isFor(user))) return;
    this.isRedirected = true;
    if (this.isLoginProcessing()) this.store.dispatch(new CloseErrorToastrs());
    if (!AppConstants.isNative) LocalStorageService.setRememberMe('true');
    this.store.dispatch(new RedirectAfterSuccessLogin()).subscribe({ error: () => this.stay() });
  }

  /** Whether somebody who is signed in already has no need of the form. */
  protected isFor(_user: CurrentUser) {
    return true;
  }

  /** The next page could not be loaded: the person can try again. */
  protected stay() {
    this.isLoginProcessing.set(false);
    this.loginForm.markAsDirty();
  }

  /** What was refused has to be edited first; where nothing was, the same values may be sent again. */
  protected onFailure(failure: { status?: number }) {
    this.isLoginProcessing.set(false);
    if (!isRefusal(failure)) this.loginForm.markAsDirty();
  }
}
