/** URL segments of the routes that store the destination of a deep link and then redirect to it. */
export enum RedirectRoute {
  Default = 'auto-redirect',
  Chat = 'chat-redirect',
  Dashboard = 'dashboard-redirect',
  Quiz = 'quiz-redirect',
  Push = 'push-redirect',
}
