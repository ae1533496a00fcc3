import type { ChatLayoutView, SavedMessageMobileView } from './chat.enums';

export class OpenSidenav {
  static readonly type = '[Chat Layout] Open sidenav';
}

export class CloseSidenav {
  static readonly type = '[Chat Layout] Close sidenav';
}

/**
 * Calculates how many messages to load at once from the height of the message list in pixels. If the height is 0, the
 * height of the browser window is used instead.
 */
export class UpdateNumberOfMaxVisibleMessages {
  static readonly type = '[Chat Layout] Update number of max visible messages';
  constructor(readonly payload: number) {}
}

export class SetChatExternal {
  static readonly type = '[Chat Layout] Set Chat External';
  constructor(readonly isExternal: boolean) {}
}

export class SetLayoutView {
  static readonly type = '[Chat Layout] Set layout view';
  constructor(readonly layoutView: ChatLayoutView) {}
}

export class SetSavedMessageMobileView {
  static readonly type = '[Chat Layout] Set saved message mobile view';
  constructor(readonly savedMessageMobileView: SavedMessageMobileView) {}
}

export class ChangeTeamIdInAssigneeModal {
  static readonly type = '[Chat Layout] Change team id in assignee modal';
  constructor(readonly assigneeTeamId: number) {}
}

export class CloseSavedMessages {
  static readonly type = '[Chat Layout] Close Saved Messages';
}
