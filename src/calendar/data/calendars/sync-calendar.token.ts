import { StateToken } from '@ngxs/store';
import type { Calendar } from '~/core/models/calendar';

export interface SyncCalendarStateModel {
  /** Window features of the sign-in at the account's provider. */
  popupOptions: string;
  /** All of the person's calendars, the team's among them. */
  syncCalendars: Calendar[];
  /** The last load of them failed. */
  hasFailed: boolean;
  /** The email of the account whose events are being imported. */
  importing: string;
}

export const SYNC_CALENDAR_STATE = new StateToken<SyncCalendarStateModel>('syncCalendarState');
