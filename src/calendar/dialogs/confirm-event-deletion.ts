import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { type Observable, catchError, filter, map, of, switchMap, timeout } from 'rxjs';
import { injectAskWhichOccurrences } from './inject-ask-which-occurrences';
import { isSingleOccurrence } from '../data/event-overrides';
import { CalendarEventApiService } from '../data/events/calendar-event-api.service';
import type { DeletedPart } from '../data/events/event-deletion';
import { OpenEventTracker } from '../data/events/open-event-tracker';
import type { CalendarEvent } from '~/core/models/calendar-event';
import { formatDate } from '~/core/pipes/format-date';
import { getDeletionTextParams } from '~/shared/dialogs/inject-confirm-deletion';
import { injectDialogConfirmedByEnter } from '~/shared/directories/inject-confirm-entry-deletion';

/** How many milliseconds to wait for the number of sub-events, which the confirmation dialog mentions. */
const countTimeout = 2000;

/**
 * Returns a function that asks whether to delete an event, or which occurrences of a series. The function's observable
 * emits nothing if the user cancels.
 */
export function injectConfirmEventDeletion() {
  const api = inject(CalendarEventApiService);
  const destroyRef = inject(DestroyRef);
  const translate = inject(TranslateService);
  const eventTracker = inject(OpenEventTracker);
  const askWhichOccurrences = injectAskWhichOccurrences();
  const confirmDeletion = injectDialogConfirmedByEnter();

  /**
   * Emits how many sub-events will be deleted together with the event. Imported events have neither an `id` nor
   * sub-events.
   */
  const countSubEvents = ({ id }: CalendarEvent) => {
    if (!id) return of(0);
    return api.getItineraryEvents(id).pipe(
      timeout(countTimeout),
      map(events => events?.length ?? 0),
      catchError(() => of(0)),
    );
  };

  return (event: CalendarEvent): Observable<DeletedPart> => {
    const deletionParams = getDeletionTextParams([event.title]);
    if (!event.recurrenceRule && !isSingleOccurrence(event)) {
      return countSubEvents(event).pipe(
        takeUntilDestroyed(destroyRef),
        // Don't ask if the user has opened another event in the meantime: the dialog would seem to be about that event.
        filter(eventTracker.createLastOpenedCheck()),
        switchMap(count =>
          confirmDeletion({
            message: translate.instant('CALENDAR.DELETE_WITH_SUB_EVENTS', { ...deletionParams, count }),
          }),
        ),
        filter(Boolean),
        map(() => 'event'),
      );
    }
    const texts = {
      title: translate.instant('CALENDAR.RECCURRING_TITLE_MODAL'),
      message: translate.instant('CALENDAR.RECCURING_EVENT_DELETE', deletionParams),
      secondMessage: translate.instant('CALENDAR.DATE_TO_DELETE', {
        date: formatDate(event.startTime, 'dddd, MMMM D'),
      }),
    };
    return askWhichOccurrences(texts, undefined, ['confirm-triple-actions-panel', 'delete-event-confirm']).pipe(
      map(part => (part === 'series' ? 'event' : part)),
    );
  };
}
