/** Declared in a file of its own, so that the initial download doesn't contain the other conversation actions. */
export class LoadAllDashboardConversations {
  static readonly type = '[Chat Conversations] Load all dashboard conversations';
  constructor(readonly payload: number[]) {}
}
