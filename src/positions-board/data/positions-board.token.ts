import { StateToken } from '@ngxs/store';
import type { PositionsBoard } from './board/positions-board';
import type { PositionCard } from './positions/position-card';
import type { ViewMode } from '~/core/enums/layout';
import type { Assign } from '~/core/models/assign';
import type { DatatableFilterValue } from '~/core/models/datatable-filter-value';
import type { FormRecord } from '~/core/store/form-record';

// The slices of the boards read each other through these tokens, and the frame reads the list of boards.

/** The boards of the open folder. */
export interface PositionsBoardsStateModel {
  isLoading: boolean;
  /** The page shows that in place of the list. */
  hasFailed: boolean;
  /** What these were asked for by. They stay when a later load of the same fails. */
  shownFor: string | null;
  positionsBoards: PositionsBoard[];
  /** Its items are the ids of people. */
  filter: DatatableFilterValue & { query?: string };
}

/** The open board, without its positions. */
export interface PositionsBoardStateModel {
  assign: Assign;
  positionsBoard: PositionsBoard | null;
  isSaving: boolean;
  chartForm: FormRecord<{ name: string }>;
}

export interface PositionsBoardPositionsStateModel {
  positionsBoardPositions: PositionCard[];
  existChanges: boolean;
}

export interface PositionsBoardLayoutStateModel {
  mode: ViewMode;
}

export interface PositionsBoardPlayersStateModel {
  /** Its items are the ids of roles. */
  filter: DatatableFilterValue;
}

/** The drag that is under way, or the last one. Lists are numbered: the team's people are -1. */
export interface DragAndDropStateModel {
  previousContainerIndex: number;
  targetContainerIndex: number;
  /** The person who is carried. */
  itemId: number;
  previousIndex: number;
  currentIndex: number;
}

export const POSITIONS_BOARDS_STATE = new StateToken<PositionsBoardsStateModel>('positionsBoardsState');
export const POSITIONS_BOARD_STATE = new StateToken<PositionsBoardStateModel>('positionsBoardState');
export const POSITIONS_STATE = new StateToken<PositionsBoardPositionsStateModel>('positionsBoardPositionsState');
export const BOARD_LAYOUT_STATE = new StateToken<PositionsBoardLayoutStateModel>('positionsBoardLayout');
export const PLAYERS_STATE = new StateToken<PositionsBoardPlayersStateModel>('positionsBoardPlayersState');
export const DRAG_AND_DROP_STATE = new StateToken<DragAndDropStateModel>('dragAndDrop');
