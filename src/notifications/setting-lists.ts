import type { NotificationSetting } from '~/core/models/notification-setting';
import type { ProgramNotificationSettings } from '~/core/models/program-notification-settings';

type Teams = readonly ProgramNotificationSettings[];
type Settings = readonly NotificationSetting[];

export function settingsOf(teams: Teams, programId: number) {
  return teams.find(team => team.programId === programId)?.settings ?? [];
}

export function isSameSetting(one: NotificationSetting, other: NotificationSetting) {
  return one.programId === other.programId && one.notificationType === other.notificationType;
}

export function areAmong(stored: Settings, sent: Settings) {
  const isStored = (setting: NotificationSetting) =>
    stored.find(one => isSameSetting(one, setting))?.isNotificationInactive === setting.isNotificationInactive;
  return sent.every(isStored);
}

/** Takes what the server has told in place of what is held. */
export function mergeSettings(teams: Teams, told: Settings) {
  return changeSettings(teams, held => told.find(setting => isSameSetting(setting, held)) ?? held);
}

/** Settings that have been changed again since stay as they are. */
export function replaceSettings(teams: Teams, held: Settings, replacements: Settings) {
  const replacementOf = new Map(held.map((setting, index) => [setting, replacements[index]]));
  return changeSettings(teams, setting => replacementOf.get(setting) ?? setting);
}

function changeSettings(teams: Teams, change: (setting: NotificationSetting) => NotificationSetting) {
  return teams.map((team): ProgramNotificationSettings => ({ ...team, settings: team.settings.map(change) }));
}
