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

/**
 * Maximum time (in milliseconds) to load the number of sub-events for the confirmation dialog. After that, the dialog
 * opens without this number.
 */
const countTimeout = 2000;

/**
 * Returns a function that asks the user to confirm the deletion of an event. For a series, the user chooses which
 * occurrences to delete. The observable of that function only emits if the user confirms.
 */
export function injectConfirmEventDeletion() {
  const api = inject(CalendarEventApiService);
  const destroyRef = inject(DestroyRef);
  const translate = inject(TranslateService);
  const eventTracker = inject(OpenEventTracker);
  const askWhichOccurrences = injectAskWhichOccurrences();
  const confirmDeletion = injectDialogConfirmedByEnter();

  /** Emits the number of an event's sub-events, which are deleted together with it. Imported events have none. */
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
