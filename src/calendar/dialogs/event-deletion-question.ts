import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { type Observable, filter, map } from 'rxjs';
import { injectSeriesQuestion } from './series-question';
import { isDateOfSeries } from '../data/event-overrides';
import type { DeletedPart } from '../data/events/event-deletion';
import type { CalendarEvent } from '~/core/models/calendar-event';
import { whatGoes } from '~/shared/dialogs/deletion-question';
import { injectEntriesDeletion } from '~/shared/directories/confirm-deletion';

/** Gives a function that asks what of an event is to go, and emits only when something is. */
export function injectEventDeletionQuestion() {
  const translate = inject(TranslateService);
  const askForPart = injectSeriesQuestion();
  const askWhetherSure = injectEntriesDeletion();

  return (event: CalendarEvent): Observable<DeletedPart> => {
    if (!event.recurrenceRule && !isDateOfSeries(event)) {
      const answer = askWhetherSure({ folders: [], items: [{ name: event.title }] });
      return answer.pipe(
        filter(Boolean),
        map(() => 'event'),
      );
    }
    const texts = {
      title: translate.instant('CALENDAR.RECCURRING_TITLE_MODAL'),
      message: translate.instant('CALENDAR.RECCURING_EVENT_DELETE', whatGoes([event.title])),
    };
    return askForPart(texts, undefined, ['confirm-triple-actions-panel', 'delete-event-confirm']).pipe(
      map(part => (part === 'series' ? 'event' : part)),
    );
  };
}
