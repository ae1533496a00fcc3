import type { StateContext } from '@ngxs/store';
import type { NotificationSilentData } from '~/core/models/notification-silent-data';
import type { ProgramFeatures } from '~/core/models/program-features';
import type { ProgramNotificationSettings } from '~/core/models/program-notification-settings';
import type { ProgramNotifications } from '~/core/models/program-notifications';

export interface NotificationStateModel {
  /** One list for each team, and one without a team for what concerns none. */
  all: ProgramNotifications[];
  /** How the last reading of each list went; one that has never been answered is missing. */
  readings: ReadonlyMap<number | null, 'done' | 'failed'>;
  /** Until when no banner shows. */
  notificationSilentData: NotificationSilentData | null;
  /** The team whose group is open in the panel. */
  openedProgramId: number | null;
  /** One entry for each of the person's teams. */
  settings: ProgramNotificationSettings[];
  /** Of the team whose settings are open. */
  openedProgramFeatures: ProgramFeatures | null;
  /** The settings panel was opened by itself, not from the list of notifications. */
  onlySettingsOpened: boolean;
}

export type NotificationContext = StateContext<NotificationStateModel>;
