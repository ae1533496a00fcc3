import { effect, inject, untracked } from '@angular/core';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { Observable, type TeardownLogic, filter, startWith, switchMap, take } from 'rxjs';
import { coveringLayers } from './close-top-layer';
import { openedSheet } from './opened-sheet';
import { elementChanges } from '~/core/toasts/element-changes';

/**
 * Keeps a sheet open while `isWanted`; `open` answers with the way to take it down. Whoever turns a tablet beside a side
 * panel may be looking at a picture or a question: the sheet that takes the panel's place comes after these.
 */
export function showSheetWhile(isWanted: () => unknown, open: () => TeardownLogic) {
  const sheets = inject(MatBottomSheet);
  const isCovered = () =>
    !!openedSheet(sheets) || coveringLayers().some(layer => layer.closest('.cdk-overlay-container'));
  const showing$ = elementChanges(document.body).pipe(
    startWith(undefined),
    filter(() => !isCovered()),
    take(1),
    switchMap(() => new Observable(open)),
  );
  effect(onCleanup => {
    if (!isWanted()) return;
    const showing = untracked(() => showing$.subscribe());
    onCleanup(() => showing.unsubscribe());
  });
}
