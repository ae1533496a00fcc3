import type { Routes } from '@angular/router';

/** Development builds put the workbench here. */
export const developmentRoutes: Routes = [];
