import type { NotificationSettingGroupEntry } from './default-notification-settings';
import { ProgramNotificationSettings } from '~/core/models/program-notification-settings';

/** A team's section of the notification settings. */
export class ProgramNotificationSettingsView extends ProgramNotificationSettings {
  groupSettings!: NotificationSettingGroupEntry[];
  programName?: string;
  /** Not every kind is on. */
  isAllDisabled!: boolean;

  constructor(record?: Partial<ProgramNotificationSettingsView>) {
    super(record);
  }
}
