import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { Actions, Store } from '@ngxs/store';
import { auditTime, debounceTime, filter, fromEvent, merge, startWith } from 'rxjs';
import { watchPage } from './watch-page';
import { PendingSaves } from '~/core/api/pending-saves';
import { HaveChangesState } from '~/core/layout/have-changes.state';
import { CurrentUserState } from '~/core/session/current-user.state';
import { KeptWork, type WorkPlace } from '~/core/session/kept-work';
import { teamLeft } from '~/core/session/team-left';
import { ShowErrorToastr } from '~/core/toasts/toast-notification.actions';

export interface UnsavedWork extends WorkPlace {
  /** Goes through JSON: no files, and no pictures that aren't uploaded. */
  work: unknown;
  /** All of it has left for the server. */
  isSent?: boolean;
  /** People are asked about it as they leave, and so give it up. By default that holds for the open team's work. */
  isAskedAbout?: boolean;
}

/** Milliseconds from a change until it is written, and from an action until what it has saved or closed is removed. */
const pauses = { change: 3_000, action: 100 };

const changing = ['input', 'keyup', 'pointerup', 'touchend'];

/**
 * Whatever `unsaved` lists is in `KeptWork` until it is saved or given up, for a tab that crashes, an app that the phone
 * closes, a session that ends and a team that is changed elsewhere. `KeptWork.take` gives it back.
 */
export function keepUnsavedWork(unsaved: () => UnsavedWork[]) {
  const store = inject(Store);
  const translate = inject(TranslateService);
  const page = watchPage();
  let kept: WorkPlace[] = [];
  /** The team that was left with its work discarded. */
  let abandonedTeamId: number | null = null;

  const isOfOpenTeam = ({ teamId }: WorkPlace) => teamId === store.selectSnapshot(CurrentUserState.currentTeamId);
  const isDiscarded = () => store.selectSnapshot(HaveChangesState.isGuardDisabled);
  const isWanted = (work: UnsavedWork) => {
    if (work.isAskedAbout === false) return true;
    return work.isAskedAbout || isOfOpenTeam(work)
      ? !page.isLeftKnowingly() && !isDiscarded()
      : work.teamId !== abandonedTeamId;
  };
  const keep = () => {
    kept.forEach(KeptWork.remove);
    kept = unsaved().filter(work => isWanted(work) && KeptWork.put(work, work.work, work.isSent));
  };

  const changes = merge(...changing.map(type => fromEvent(document, type, { capture: true, passive: true })));
  const actions = inject(Actions).pipe(filter(() => kept.length > 0));
  // Whoever signs out then isn't asked about what has been saved.
  const arrivals = inject(PendingSaves).arrivals.pipe(filter(() => kept.length > 0));
  // What a page has just taken back is in danger again.
  const written = changes.pipe(startWith(null), auditTime(pauses.change));
  merge(page.changes, written, actions.pipe(debounceTime(pauses.action)), arrivals)
    .pipe(takeUntilDestroyed())
    .subscribe(keep);
  teamLeft(store)
    .pipe(takeUntilDestroyed())
    .subscribe(([formerId, nextId]) => {
      abandonedTeamId = isDiscarded() ? formerId : null;
      keep();
      const isOfFormer = ({ teamId }: WorkPlace) => teamId === formerId;
      if (!nextId || isDiscarded() || !unsaved().some(isOfFormer)) return;
      const key = kept.some(isOfFormer) ? 'DIALOGS.WORK_KEPT' : 'DIALOGS.WORK_LOST';
      store.dispatch(new ShowErrorToastr(translate.instant(key)));
    });
  inject(DestroyRef).onDestroy(() => kept.filter(isOfOpenTeam).forEach(KeptWork.remove));
}
