/** Segments of the wall's own addresses. */
export enum DashboardRoute {
  /** Holds the place of a post until its team is open. */
  Redirect = 'redirecting',
}
