import { StateToken } from '@ngxs/store';
import type { KeyEventsLastView } from './key-events.enums';

export interface KeyEventsStateModel {
  /** Tiles on a line of the board. */
  countInRow: number;
  query: string;
  lastOpenedView: KeyEventsLastView;
}

export const KEY_EVENTS_STATE = new StateToken<KeyEventsStateModel>('keyEventsState');
