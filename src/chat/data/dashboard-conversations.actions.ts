/**
 * Declared in a file of its own, because the session imports this action: it would otherwise add all conversation
 * actions to the initial download.
 */
export class LoadAllDashboardConversations {
  static readonly type = '[Chat Conversations] Load all dashboard conversations';
  constructor(readonly payload: number[]) {}
}
