import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { type Observable, catchError, filter, map, of, switchMap, timeout } from 'rxjs';
import { injectSeriesQuestion } from './series-question';
import { isDateOfSeries } from '../data/event-overrides';
import { CalendarEventApiService } from '../data/events/calendar-event-api.service';
import type { DeletedPart } from '../data/events/event-deletion';
import { EventTurn } from '../data/events/event-turn';
import type { CalendarEvent } from '~/core/models/calendar-event';
import { formatDate } from '~/core/pipes/format-date';
import { whatGoes } from '~/shared/dialogs/deletion-question';
import { injectQuestionByEnter } from '~/shared/directories/confirm-deletion';

/** Milliseconds that the question waits for the number of sub-events. */
const patience = 2000;

/** Gives a function that asks what of an event is to go, and emits only when something is. */
export function injectEventDeletionQuestion() {
  const api = inject(CalendarEventApiService);
  const destroyRef = inject(DestroyRef);
  const translate = inject(TranslateService);
  const turn = inject(EventTurn);
  const askForPart = injectSeriesQuestion();
  const askWhetherSure = injectQuestionByEnter();

  /** They go with their event. Imported events have none. */
  const countSubEvents = ({ id }: CalendarEvent) =>
    id
      ? api.getItineraryEvents(id).pipe(
          timeout(patience),
          map(events => events?.length ?? 0),
          catchError(() => of(0)),
        )
      : of(0);

  return (event: CalendarEvent): Observable<DeletedPart> => {
    const going = whatGoes([event.title]);
    if (!event.recurrenceRule && !isDateOfSeries(event)) {
      return countSubEvents(event).pipe(
        takeUntilDestroyed(destroyRef),
        // The question would seem to be about an event that was opened since.
        filter(turn.watch()),
        switchMap(count =>
          askWhetherSure({ message: translate.instant('CALENDAR.DELETE_WITH_SUB_EVENTS', { ...going, count }) }),
        ),
        filter(Boolean),
        map(() => 'event'),
      );
    }
    const texts = {
      title: translate.instant('CALENDAR.RECCURRING_TITLE_MODAL'),
      message: translate.instant('CALENDAR.RECCURING_EVENT_DELETE', going),
      secondMessage: translate.instant('CALENDAR.DATE_TO_DELETE', {
        date: formatDate(event.startTime, 'dddd, MMMM D'),
      }),
    };
    return askForPart(texts, undefined, ['confirm-triple-actions-panel', 'delete-event-confirm']).pipe(
      map(part => (part === 'series' ? 'event' : part)),
    );
  };
}
