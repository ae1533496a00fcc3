import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { Actions, Store, ofActionDispatched, ofActionErrored } from '@ngxs/store';
import { Subject, filter, finalize, fromEvent, merge, switchMap, take, takeUntil, timer } from 'rxjs';
import type { CalendarRedirectionModel } from '../data/calendars/calendar-redirection';
import {
  AddPersonSyncCalendarWithSpecificType,
  DeleteCalendar,
  NavigateToAuthorizeByRedirectionModel,
} from '../data/calendars/calendar-sync.actions';
import { CalendarSyncSelectors } from '../data/calendars/calendar-sync.selectors';
import { AppConstants } from '~/core/build/app-constants';
import { CalendarType } from '~/core/enums/calendar';
import { schemeOf } from '~/core/sanitiser/open-link';
import { ShowErrorToastr } from '~/core/toasts/toast-notification.actions';
import { HubCalendarsBroadcastImport, HubCalendarsBroadcastImportFailed } from '~/hub/hub.actions';

/** How often, in milliseconds, a look is taken whether the person has closed the window. */
const interval = 2500;
const webSchemes = ['http:', 'https:'];

/** The window in which a person signs in to the account whose calendars they add. It closes with the page. */
@Injectable()
export class AccountSignInService {
  private readonly actions = inject(Actions);
  private readonly store = inject(Store);
  private readonly translate = inject(TranslateService);
  private readonly leaving = new Subject<void>();

  constructor() {
    fromEvent(window, 'pagehide')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.leaving.next());
    inject(DestroyRef).onDestroy(() => this.leaving.next());
    this.actions
      .pipe(ofActionDispatched(AddPersonSyncCalendarWithSpecificType), takeUntilDestroyed())
      .subscribe(({ payload }) => this.signIn(payload));
  }

  private signIn(type: CalendarType) {
    const popup = this.openWindow(type);
    const isAbandoned = this.leaving.subscribe(() => popup?.close());
    const hasFailed = this.actions.pipe(
      ofActionErrored(AddPersonSyncCalendarWithSpecificType),
      filter(({ action }) => action.payload === type),
    );
    // The page may have gone when the address comes. The temporary calendar has to go all the same.
    this.actions
      .pipe(
        ofActionDispatched(NavigateToAuthorizeByRedirectionModel),
        filter(redirection => redirection.type === type),
        takeUntil(hasFailed),
        take(1),
        switchMap(({ model }) => this.follow(popup, model)),
        finalize(() => {
          popup?.close();
          isAbandoned.unsubscribe();
        }),
      )
      .subscribe();
  }

  /** Browsers let a window open only within the press, so it waits empty for its address. */
  private openWindow(type: CalendarType) {
    const name = `${type === CalendarType.Google ? 'Google' : 'Microsoft'} Sign In`;
    const popup = window.open('', name, this.store.selectSnapshot(CalendarSyncSelectors.popupOptions));
    if (popup) popup.opener = null;
    else this.store.dispatch(new ShowErrorToastr(this.translate.instant('CALENDAR.SIGN_IN_BLOCKED')));
    return popup;
  }

  private follow(popup: Window | null, { redirectUri, calendarId }: CalendarRedirectionModel) {
    if (popup && !popup.closed && webSchemes.includes(schemeOf(redirectUri))) popup.location.href = redirectUri;
    else popup?.close();
    return merge(this.whenClosed(popup), this.whenAnswered(), this.leaving).pipe(
      take(1),
      finalize(() => this.store.dispatch(new DeleteCalendar(calendarId))),
    );
  }

  private whenClosed(popup: Window | null) {
    return timer(0, interval).pipe(filter(() => !popup || popup.closed));
  }

  /** Other windows of the same person hear the answers too. */
  private whenAnswered() {
    return this.actions.pipe(
      ofActionDispatched(HubCalendarsBroadcastImport, HubCalendarsBroadcastImportFailed),
      filter(({ appId }) => appId === AppConstants.appId),
    );
  }
}
