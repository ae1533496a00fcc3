import { StateToken } from '@ngxs/store';
import type { KeyEventsLastView } from './key-events.enums';

export interface KeyEventsStateModel {
  /** How many tiles the board shows side by side. Each tile is an event. */
  countInRow: number;
  query: string;
  lastOpenedView: KeyEventsLastView;
}

export const KEY_EVENTS_STATE = new StateToken<KeyEventsStateModel>('keyEventsState');
