/** Segments of the member area that store a deep link's destination and move on. */
export enum RedirectRoute {
  Default = 'auto-redirect',
  Chat = 'chat-redirect',
  Dashboard = 'dashboard-redirect',
  Quiz = 'quiz-redirect',
  Push = 'push-redirect',
}
