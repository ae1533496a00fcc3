export class IntentionToCloseProfilePanel {
  static readonly type = '[ProfileLayout] Intention to close profile panel';
}

export class CloseProfilePanel {
  static readonly type = '[ProfileLayout] Close profile panel';
}
