import type { Routes } from '@angular/router';

/** Development builds put the workbench here. */
export function developmentRoutes(_provideSignedIn: () => Promise<unknown>): Routes {
  return [];
}
