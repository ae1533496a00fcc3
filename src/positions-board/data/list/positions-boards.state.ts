import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Action, type NgxsOnInit, State, type StateContext, Store, createPropertySelectors } from '@ngxs/store';
import { patch } from '@ngxs/store/operators';
import { tap } from 'rxjs';
import { PositionsBoardListApiService } from './positions-board-list-api.service';
import * as PositionsBoardsActions from './positions-boards.actions';
import type { PositionsBoard } from '../board/positions-board';
import { POSITIONS_BOARDS_STATE, type PositionsBoardsStateModel } from '../positions-board.token';
import { askForLatest } from '~/core/api/ask-for-latest';
import { Failures } from '~/core/api/failures';
import { whileSame } from '~/core/api/while-same';
import { FeatureKind } from '~/core/enums/features';
import { NotificationType } from '~/core/enums/notifications';
import { DatatableFilterValue } from '~/core/models/datatable-filter-value';
import { CurrentUserState } from '~/core/session/current-user.state';
import { forgetWithTeam } from '~/core/session/forget-with-team';
import { OpenTeam } from '~/core/session/open-team';
import { putLast, removeItems, updateItems } from '~/core/store/list-operators';
import { ShowSuccessToastr } from '~/core/toasts/toast-notification.actions';
import { NotificationsGetNotificationsByRouteParams } from '~/notifications/notifications.actions';
import { CopyCreation } from '~/shared/directories/data/copy-creation';
import { AfterDeleteDirectories } from '~/shared/directories/data/directories.actions';
import { DirectoriesState } from '~/shared/directories/data/directories.state';

type Context = StateContext<PositionsBoardsStateModel>;

const fields = createPropertySelectors<PositionsBoardsStateModel>(POSITIONS_BOARDS_STATE);

const defaults: PositionsBoardsStateModel = {
  isLoading: false,
  hasFailed: false,
  shownFor: null,
  positionsBoards: [],
  filter: { ...new DatatableFilterValue(), query: '' },
};

/** The boards of the open folder; the folders themselves are `DirectoriesState`'s. */
@State<PositionsBoardsStateModel>({ name: POSITIONS_BOARDS_STATE, defaults })
@Injectable()
export class PositionsBoardsState implements NgxsOnInit {
  readonly ngxsOnInit = forgetWithTeam(defaults, () => (this.resets += 1));

  private readonly api = inject(PositionsBoardListApiService);
  private readonly failures = inject(Failures);
  private readonly openTeam = inject(OpenTeam);
  private readonly store = inject(Store);
  private readonly translate = inject(TranslateService);
  private readonly copies = new CopyCreation<PositionsBoard>();
  /** How often the list has been emptied: what was asked for before that is no longer wanted. */
  private resets = 0;

  static readonly positionsBoards = fields.positionsBoards;
  static readonly filter = fields.filter;
  static readonly isLoading = fields.isLoading;
  static readonly hasFailed = fields.hasFailed;
  static readonly shownFor = fields.shownFor;

  @Action(PositionsBoardsActions.LoadPositionsBoards, { cancelUncompleted: true })
  load({ getState, patchState, dispatch }: Context, { id }: PositionsBoardsActions.LoadPositionsBoards) {
    const { items, defaultItems, query = '' } = getState().filter;
    const personIds = defaultItems.length ? [...items, this.store.selectSnapshot(CurrentUserState.userId)!] : items;
    const request = { folderId: id || this.openFolderId(), query, personIds };
    const shownFor = JSON.stringify(request);
    patchState({ isLoading: true, hasFailed: false });
    return askForLatest(
      () => getState().positionsBoards,
      () => this.api.search(request).pipe(whileSame(() => this.resets)),
    ).pipe(
      tap({
        next: boards => {
          patchState({ positionsBoards: boards ?? [], shownFor, isLoading: false });
          const ids = getState().positionsBoards.map(({ id }) => id);
          dispatch(new NotificationsGetNotificationsByRouteParams(NotificationType.PositionsBoard, ids));
        },
        error: () => patchState({ isLoading: false, hasFailed: getState().shownFor !== shownFor }),
      }),
    );
  }

  @Action(AfterDeleteDirectories)
  reload({ dispatch }: Context, { currentDirectoryId, feature }: AfterDeleteDirectories) {
    if (feature !== FeatureKind.PositionsBoard) return;
    return dispatch(new PositionsBoardsActions.LoadPositionsBoards(currentDirectoryId));
  }

  @Action(PositionsBoardsActions.SelectPersonPlayer)
  setFilter({ patchState, dispatch }: Context, { filter }: PositionsBoardsActions.SelectPersonPlayer) {
    patchState({ filter });
    return dispatch(new PositionsBoardsActions.LoadPositionsBoards());
  }

  @Action(PositionsBoardsActions.PositionsBoardsResetFilter)
  resetFilter({ patchState }: Context) {
    patchState({ filter: defaults.filter });
  }

  @Action(PositionsBoardsActions.SearchPositionsBoards)
  setQuery({ setState }: Context, { payload }: PositionsBoardsActions.SearchPositionsBoards) {
    setState(patch({ filter: patch({ query: payload ?? '' }) }));
  }

  @Action(PositionsBoardsActions.DuplicatePositionsBoard)
  duplicate({ getState, setState, dispatch }: Context, { id }: PositionsBoardsActions.DuplicatePositionsBoard) {
    const { positionsBoards } = getState();
    const name = positionsBoards.find(board => board.id === id)?.name ?? '';
    const folderId = this.openFolderId();
    const copying = {
      duplicate: () => this.api.duplicate(id),
      search: () => this.api.search({ folderId, query: '', personIds: [] }),
    };
    return this.copies.copy({ id, name }, positionsBoards, copying, this.openTeam).pipe(
      this.failures.say('POSITIONS_BOARD.DUPLICATE_FAILED'),
      tap(() => {
        const text = this.translate.instant('TOASTR_NOTIFICATION.POSITIONSBOARD_DUPLICATE', { name });
        dispatch(new ShowSuccessToastr(text));
      }),
      whileSame(() => [this.store.selectSnapshot(CurrentUserState.currentTeamId), this.openFolderId()]),
      tap(copy => setState(patch({ positionsBoards: putLast([copy]) }))),
    );
  }

  @Action(PositionsBoardsActions.DeletePositionsBoards)
  delete({ setState }: Context, { ids }: PositionsBoardsActions.DeletePositionsBoards) {
    return this.api.delete({ ids }).pipe(tap(() => setState(without(ids))));
  }

  @Action(PositionsBoardsActions.MovePositionsBoards)
  takeOff({ setState, patchState }: Context, { ids }: PositionsBoardsActions.MovePositionsBoards) {
    setState(without(ids));
    patchState({ shownFor: null }); // the server may refuse
  }

  @Action(PositionsBoardsActions.ResetPositionsBoards)
  reset({ patchState }: Context) {
    this.resets += 1;
    patchState({ positionsBoards: [], shownFor: null });
  }

  @Action(PositionsBoardsActions.UpdateDepthThumbnail)
  updateThumbnail({ setState }: Context, { payload }: PositionsBoardsActions.UpdateDepthThumbnail) {
    return this.api.updateThumbnail(payload).pipe(
      this.failures.say('POSITIONS_BOARD.THUMBNAIL_FAILED'),
      tap(({ id, thumbnail }) => setState(withThumbnail(id, thumbnail))),
    );
  }

  @Action(PositionsBoardsActions.RemoveDepthThumbnail)
  removeThumbnail({ setState, dispatch }: Context, { payload: id }: PositionsBoardsActions.RemoveDepthThumbnail) {
    return this.api.removeThumbnail(id).pipe(
      this.failures.say('TOASTR_NOTIFICATION.THUMBNAIL_DELETE_ERROR'),
      tap(() => {
        setState(withThumbnail(id, null));
        dispatch(new ShowSuccessToastr(this.translate.instant('TOASTR_NOTIFICATION.THUMBNAIL_DELETE')));
      }),
    );
  }

  private openFolderId() {
    return this.store.selectSnapshot(DirectoriesState.parentDirectoryId);
  }
}

function without(ids: readonly number[] = []) {
  return patch<PositionsBoardsStateModel>({ positionsBoards: removeItems(({ id }) => ids.includes(id)) });
}

function withThumbnail(boardId: number, thumbnail: string | null) {
  const isMeant = ({ id }: PositionsBoard) => id === boardId;
  return patch<PositionsBoardsStateModel>({ positionsBoards: updateItems(isMeant, { thumbnail }) });
}
