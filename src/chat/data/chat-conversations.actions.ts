export class LoadAllChatConversations {
  static readonly type = '[Chat Conversations] Load all chat conversations';
}

export class LoadAllDashboardConversations {
  static readonly type = '[Chat Conversations] Load all dashboard conversations';
  constructor(readonly payload: number[]) {}
}

export class CloseConversation {
  static readonly type = '[Chat Conversations] Close conversation';
  constructor(readonly shouldNavigate: boolean) {}
}
