import type { PersonPreference } from '~/core/models/person-preference';

export class GetPersonPreferences {
  static readonly type = '[PersonPreferences] Get Person Preferences';
}

export class UpdatePersonPreference {
  static readonly type = '[PersonPreferences] Update Person Preference';
  constructor(readonly model: PersonPreference) {}
}

export class UpdatedByBridgePlugin {
  static readonly type = '[PersonPreferences] Updated by BridgePlugin';
  constructor(readonly personPreferences: PersonPreference[]) {}
}
