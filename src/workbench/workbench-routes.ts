import type { Routes } from '@angular/router';

export const developmentRoutes: Routes = [
  { path: 'workbench', loadChildren: () => import('./workbench.module').then(m => m.WorkbenchModule) },
];
