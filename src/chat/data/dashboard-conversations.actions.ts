/** Apart from its kin: the session follows it, and would bring them all into the first download. */
export class LoadAllDashboardConversations {
  static readonly type = '[Chat Conversations] Load all dashboard conversations';
  constructor(readonly payload: number[]) {}
}
