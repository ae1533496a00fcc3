import { inject } from '@angular/core';
import { MatDialog } from '@angular/material/dialog';
import { TranslateService } from '@ngx-translate/core';
import { type Observable, filter, map } from 'rxjs';
import {
  type ConfirmTripleActionsData,
  ConfirmTripleActionsDialogComponent,
  ConfirmTripleActionsResult,
} from './confirm-triple-actions-dialog.component';
import type { SeriesPart } from '../data/series-part';

const partsByResult: Partial<Record<ConfirmTripleActionsResult, SeriesPart>> = {
  [ConfirmTripleActionsResult.PrimaryAction]: 'date',
  [ConfirmTripleActionsResult.SecondAction]: 'series',
  [ConfirmTripleActionsResult.ThirdAction]: 'following',
};

const allParts: readonly SeriesPart[] = ['date', 'series', 'following'];

/**
 * Returns a function that asks the user which occurrences of a series to change or delete. That function's observable
 * emits nothing if the user cancels.
 */
export function injectAskWhichOccurrences() {
  const dialog = inject(MatDialog);
  const translate = inject(TranslateService);

  /** `offeredParts` tells which buttons to show. The button "This and following events" is always shown. */
  return (
    texts: Pick<ConfirmTripleActionsData, 'title' | 'message' | 'secondMessage'>,
    offeredParts: readonly SeriesPart[] = allParts,
    panelClass = [offeredParts.length < allParts.length ? 'confirm-delete-panel' : 'confirm-triple-actions-panel'],
  ): Observable<SeriesPart> => {
    const getLabelIfOffered = (part: SeriesPart, key: string): string =>
      offeredParts.includes(part) ? translate.instant(key) : '';
    const labels = {
      cancelLabel: translate.instant('CALENDAR.CANCEL'),
      primaryActionLabel: getLabelIfOffered('date', 'CALENDAR.THIS_OCCURRENCE'),
      secondActionLabel: getLabelIfOffered('series', 'CALENDAR.ENTIRE_SERIES'),
      thirdActionLabel: translate.instant('CALENDAR.THIS_AND_FOLLOWING_EVENTS'),
    };
    return ConfirmTripleActionsDialogComponent.open(dialog, { ...texts, ...labels }, panelClass).pipe(
      map((result = ConfirmTripleActionsResult.Cancel) => partsByResult[result]),
      filter(part => part !== undefined),
    );
  };
}
