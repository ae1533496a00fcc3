import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import {
  Action,
  Actions,
  type NgxsOnInit,
  State,
  type StateContext,
  Store,
  createPropertySelectors,
  createSelector,
  ofActionSuccessful,
} from '@ngxs/store';
import { type Observable, identity, map, of, switchMap, tap } from 'rxjs';
import { BoardArrival } from './board-arrival';
import { BoardCreation } from './board-creation';
import { PositionsBoard } from './positions-board';
import { PositionsBoardApiService } from './positions-board-api.service';
import { PositionsBoardPermissionSelectors } from './positions-board-permission.selectors';
import * as PositionsBoardActions from './positions-board.actions';
import { setupModel } from './setup-model';
import { boardsPath } from '../guards/positions-board.guards';
import { PositionsBoardLayoutSelectors } from '../layout/positions-board-layout.selectors';
import { PositionsBoardRoute } from '../positions-board.enums';
import { POSITIONS_BOARD_STATE, type PositionsBoardStateModel } from '../positions-board.token';
import { PatchPositionsBoardPositions } from '../positions/positions-board-positions.actions';
import { PositionsBoardPositionsState } from '../positions/positions-board-positions.state';
import { Failures } from '~/core/api/failures';
import { RecordRequests } from '~/core/api/record-requests';
import { whileSame } from '~/core/api/while-same';
import { PersonNameHelper } from '~/core/helpers/person-name.helper';
import { Assign } from '~/core/models/assign';
import { CurrentTeamSelectors } from '~/core/session/current-team.selectors';
import { UpdateProfile } from '~/core/session/user-profile.actions';
import { emptyFormRecord } from '~/core/store/form-record';
import { whenEnded } from '~/core/store/when-ended';
import { ShowSuccessToastr } from '~/core/toasts/toast-notification.actions';
import { DismissNotificationsByRouteParam } from '~/notifications/notifications.actions';
import { withAssignmentChanges } from '~/shared/assign/assignment-changes';
import { NavigateToBoard } from '~/shared/directories/data/directories.actions';
import { DirectoriesState } from '~/shared/directories/data/directories.state';

type Context = StateContext<PositionsBoardStateModel>;

const fields = createPropertySelectors<PositionsBoardStateModel>(POSITIONS_BOARD_STATE);

const noBoard = { positionsBoard: null, assign: new Assign(), chartForm: emptyFormRecord };

/** The open board, its title and whom it is for. */
@State<PositionsBoardStateModel>({ name: POSITIONS_BOARD_STATE, defaults: { ...noBoard, isSaving: false } })
@Injectable()
export class PositionsBoardState implements NgxsOnInit {
  static readonly formPath = 'positionsBoardState.chartForm';

  static readonly assign = fields.assign;
  static readonly positionsBoard = fields.positionsBoard;
  static readonly isSaving = fields.isSaving;
  static readonly chartForm = createSelector([fields.chartForm], ({ model }) => model);
  static readonly isFormDirty = createSelector([fields.chartForm], ({ dirty }) => !!dirty);

  private readonly api = inject(PositionsBoardApiService);
  private readonly store = inject(Store);
  private readonly actions$ = inject(Actions);
  private readonly translate = inject(TranslateService);
  private readonly failures = inject(Failures);
  private readonly arrival = inject(BoardArrival);
  private readonly creation = inject(BoardCreation);
  private readonly requests = new RecordRequests();

  ngxsOnInit({ dispatch }: Context) {
    this.actions$
      .pipe(ofActionSuccessful(UpdateProfile))
      .subscribe(({ model }) =>
        dispatch(new PatchPositionsBoardPositions(model.id, PersonNameHelper.getFullname(model))),
      );
  }

  @Action(PositionsBoardActions.OpenPositionsBoard)
  open({ dispatch }: Context, { id }: PositionsBoardActions.OpenPositionsBoard) {
    const isEdited = this.store.selectSnapshot(PositionsBoardLayoutSelectors.opensEditor);
    const page = isEdited
      ? new PositionsBoardActions.EditPositionsBoard(id)
      : new PositionsBoardActions.ViewPositionsBoard(id);
    return dispatch([page, new DismissNotificationsByRouteParam(id)]);
  }

  /** It comes before the loads of the board's other parts. */
  @Action(PositionsBoardActions.LoadPositionsBoard)
  load({ patchState }: Context, { id }: PositionsBoardActions.LoadPositionsBoard) {
    this.arrival.begin();
    return this.arrival.together(this.api.get(id).pipe(map(existing))).pipe(
      tap(positionsBoard => {
        const { name } = positionsBoard;
        patchState({ positionsBoard, chartForm: { ...emptyFormRecord, model: { name } } });
      }),
    );
  }

  @Action(PositionsBoardActions.LoadAssignedMembersAndGroups)
  loadAssigned(context: Context, { id, isAnew }: PositionsBoardActions.LoadAssignedMembersAndGroups) {
    const { getState, patchState } = context;
    const isHeld = getState().assign.id === id;
    if (!this.store.selectSnapshot(PositionsBoardPermissionSelectors.canViewAssign)) return;
    if (isHeld && isAnew) return this.renewAssigned(context, id);
    if (isHeld) return;
    return this.arrival
      .together(this.api.getAssigned(id))
      .pipe(tap(assign => patchState({ assign: assign ?? nobody(id) })));
  }

  @Action(PositionsBoardActions.CreatePositionsBoard)
  openNew({ patchState }: Context) {
    this.arrival.begin();
    this.creation.begin();
    const positionsBoard = new PositionsBoard({
      id: 0,
      name: '',
      programId: this.store.selectSnapshot(CurrentTeamSelectors.teamId)!,
      parentDirectoryId: this.store.selectSnapshot(DirectoriesState.parentDirectoryId),
      isPrivate: true,
      isNew: true,
      positionsBoardPositions: [],
    });
    patchState({ ...noBoard, positionsBoard });
  }

  /**
   * Whom a new board is for the server learns after the board itself: there nobody else has chosen yet. The choice
   * shows at once: the next one begins with it.
   */
  @Action(PositionsBoardActions.UpdateAssignedMembersAndGroups)
  assign({ getState, patchState }: Context, { payload }: PositionsBoardActions.UpdateAssignedMembersAndGroups) {
    const held = getState().assign;
    const { id = held.id, groupIds = [], personIds = [] } = payload;
    const assign = new Assign({ id, groupIds, personIds });
    const shown = id === held.id ? held : null;
    if (shown) patchState({ assign });
    if (!id) return;
    const replace = (other: Assign) => getState().assign === assign && patchState({ assign: other });
    const save = () => {
      const read: Observable<Assign | null> = shown ? this.api.getAssigned(id) : of(null);
      return read.pipe(
        switchMap(stored => this.api.updateAssigned(withAssignmentChanges(stored ?? { id }, shown, assign))),
      );
    };
    return this.requests
      .save(id, save)
      .pipe(
        tap({ next: replace, error: () => replace(held) }),
        [held, assign].some(isForAnybody) ? this.failures.say('POSITIONS_BOARD.ASSIGN_FAILED') : identity,
      );
  }

  /** Nobody waits for the assignment: the board is stored without it as well. */
  @Action(PositionsBoardActions.SavePositionsBoard)
  create(context: Context, { payload }: PositionsBoardActions.SavePositionsBoard) {
    const { assign } = context.getState();
    return this.save(context, payload, 'TOASTR_NOTIFICATION.POSITIONSBOARD_CREATE', board =>
      this.creation
        .create(board)
        .pipe(
          tap(({ id }) =>
            context.dispatch(new PositionsBoardActions.UpdateAssignedMembersAndGroups({ ...assign, id })),
          ),
        ),
    );
  }

  @Action(PositionsBoardActions.UpdatePositionsBoard)
  update(context: Context, { payload }: PositionsBoardActions.UpdatePositionsBoard) {
    return this.save(context, payload, 'TOASTR_NOTIFICATION.POSITIONSBOARD_UPDATE', board => this.api.update(board));
  }

  @Action(PositionsBoardActions.ChangeIsSavingFlag)
  setSaving({ patchState }: Context, { isSaving }: PositionsBoardActions.ChangeIsSavingFlag) {
    patchState({ isSaving });
  }

  @Action(PositionsBoardActions.ClosePositionsBoard)
  close({ dispatch }: Context) {
    return dispatch(new NavigateToBoard([...boardsPath, PositionsBoardRoute.Board]));
  }

  @Action(PositionsBoardActions.ClearPositionsBoardStatet)
  clear({ patchState }: Context) {
    this.arrival.begin();
    patchState(noBoard);
  }

  private renewAssigned({ getState, patchState }: Context, id: number) {
    return this.requests
      .load(id, () => this.api.getAssigned(id))
      .pipe(
        whileSame(() => getState().assign.id),
        tap(assign => patchState({ assign: assign ?? nobody(id) })),
      );
  }

  private save(
    { getState, dispatch }: Context,
    names: PositionsBoardActions.CardName[],
    successKey: string,
    send: (board: PositionsBoard) => Observable<PositionsBoard>,
  ) {
    const { positionsBoard, chartForm } = getState();
    const cards = this.store.selectSnapshot(PositionsBoardPositionsState.positionsBoardPositions);
    const board = setupModel(positionsBoard, chartForm.model?.name, cards, names);
    dispatch(new PositionsBoardActions.ChangeIsSavingFlag(true));
    return send(board).pipe(
      tap(() => dispatch(new ShowSuccessToastr(this.translate.instant(successKey, { name: board.name })))),
      this.failures.say('POSITIONS_BOARD.SAVE_FAILED'),
      whenEnded(() => dispatch(new PositionsBoardActions.ChangeIsSavingFlag(false))),
    );
  }
}

const nobody = (id: number) => new Assign({ id, groupIds: [], personIds: [] });

const isForAnybody = ({ groupIds, personIds }: Assign) => !!groupIds?.length || !!personIds?.length;

/** The server answers with nothing when the board is gone. */
function existing(board: PositionsBoard | null) {
  if (!board) throw new HttpErrorResponse({ status: 404 });
  return board;
}
