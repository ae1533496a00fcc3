import type { StateToken, Store } from '@ngxs/store';
import { areBoardsSearched } from './boards-search';
import { isCalendarSearched, showsKeyEvents } from './calendar-search';
import { areQuizzesSearched } from './quizzes-search';
import { isRosterEmpty } from './is-roster-empty';
import { isWallSearched } from './wall-search';
import { FeatureKind } from '~/core/enums/features';
import { FILEMANAGER_STATE } from '~/files/library/data/library.token';
import { ROSTER_STATE } from '~/people/roster/data/roster.token';

/** What the member area asks the open feature. */
interface FeatureRow {
  /** Whether the phone's header offers a search. */
  hasSearch?(store: Store): boolean;
  /** Key of the name in the search field, where it isn't the team's own one. */
  searchLabel?(store: Store): string | undefined;
  /** The pages that leave the phone its menu, by their first segment; without a list all do. */
  pagesWithMenu?: string[];
}

export const featureTable: Partial<Record<FeatureKind, FeatureRow>> = {
  [FeatureKind.Calendar]: {
    hasSearch: isCalendarSearched,
    searchLabel: store => (showsKeyEvents(store) ? 'KEY_EVENTS.KEY_EVENTS' : undefined),
  },
  [FeatureKind.Chat]: { hasSearch: () => true, searchLabel: () => 'CHAT.LABEL' },
  [FeatureKind.Dashboard]: { hasSearch: store => store.selectSnapshot(isWallSearched), pagesWithMenu: [] },
  [FeatureKind.Library]: {
    hasSearch: ask(FILEMANAGER_STATE, library => !library?.showEmptyState),
    searchLabel: () => 'LIBRARY.NAME',
  },
  [FeatureKind.PositionsBoard]: {
    hasSearch: store => store.selectSnapshot(areBoardsSearched),
    pagesWithMenu: ['board'],
  },
  [FeatureKind.Quiz]: {
    hasSearch: store => store.selectSnapshot(areQuizzesSearched),
    pagesWithMenu: ['board', 'complete', 'administrative'],
  },
  [FeatureKind.Roster]: { hasSearch: ask(ROSTER_STATE, roster => !isRosterEmpty(roster)) },
};

/** Reads a slice that comes with the feature's pages. */
function ask<Slice, Answer>(token: StateToken<Slice>, read: (slice?: Slice) => Answer) {
  return (store: Store) => read(store.selectSnapshot(token));
}
