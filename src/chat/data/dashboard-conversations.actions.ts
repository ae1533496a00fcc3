/**
 * Declared in a file of its own, because the session imports this action. Otherwise the initial download would contain
 * all conversation actions.
 */
export class LoadAllDashboardConversations {
  static readonly type = '[Chat Conversations] Load all dashboard conversations';
  constructor(readonly payload: number[]) {}
}
