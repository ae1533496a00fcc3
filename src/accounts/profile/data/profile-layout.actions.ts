import type { ProfileTab } from '~/core/enums/profile-tab';

export class OpenProfilePanel {
  static readonly type = '[ProfileLayout] Open profile panel on a tab';
  constructor(readonly payload: ProfileTab) {}
}

export class IntentionToCloseProfilePanel {
  static readonly type = '[ProfileLayout] Intention to close profile panel';
}

export class CloseProfilePanel {
  static readonly type = '[ProfileLayout] Close profile panel';
}
