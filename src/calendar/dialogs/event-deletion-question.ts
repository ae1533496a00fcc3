import { inject } from '@angular/core';
import { MatDialog } from '@angular/material/dialog';
import { TranslateService } from '@ngx-translate/core';
import { type Observable, filter, map } from 'rxjs';
import {
  ConfirmTripleActionsDialogComponent,
  ConfirmTripleActionsResult,
} from './confirm-triple-actions-dialog.component';
import { isDateOfSeries } from '../data/event-overrides';
import type { DeletedPart } from '../data/events/event-deletion';
import type { CalendarEvent } from '~/core/models/calendar-event';
import { whatGoes } from '~/shared/dialogs/deletion-question';
import { injectEntriesDeletion } from '~/shared/directories/confirm-deletion';

const parts: Partial<Record<ConfirmTripleActionsResult, DeletedPart>> = {
  [ConfirmTripleActionsResult.PrimaryAction]: 'date',
  [ConfirmTripleActionsResult.SecondAction]: 'event',
  [ConfirmTripleActionsResult.ThirdAction]: 'following',
};

/** Gives a function that asks what of an event is to go, and emits only when something is. */
export function injectEventDeletionQuestion() {
  const dialog = inject(MatDialog);
  const translate = inject(TranslateService);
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
      cancelLabel: translate.instant('CALENDAR.CANCEL'),
      primaryActionLabel: translate.instant('CALENDAR.THIS_OCCURRENCE'),
      secondActionLabel: translate.instant('CALENDAR.ENTIRE_SERIES'),
      thirdActionLabel: translate.instant('CALENDAR.THIS_AND_FOLLOWING_EVENTS'),
    };
    return ConfirmTripleActionsDialogComponent.open(dialog, texts, [
      'confirm-triple-actions-panel',
      'delete-event-confirm',
    ]).pipe(
      map((result = ConfirmTripleActionsResult.Cancel) => parts[result]),
      filter(part => part !== undefined),
    );
  };
}
