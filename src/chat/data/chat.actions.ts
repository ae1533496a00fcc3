export class ChatNavigate {
  static readonly type = '[Chat] Chat Navigate';
  constructor(readonly path: (string | number)[]) {}
}

export class NavigateToConversation {
  static readonly type = '[Chat] Navigate to conversation';
  constructor(readonly payload: number) {}
}

export class NavigateToChatRoot {
  static readonly type = '[Chat] Navigate to chat root';
}

export class LoadUnreadMessagesCount {
  static readonly type = '[Chat] Load unread messages count';
}
