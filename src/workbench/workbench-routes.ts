import type { Routes } from '@angular/router';
import { PROVIDE_SIGNED_IN } from './enter-as-coach';

export function developmentRoutes(provideSignedIn: () => Promise<unknown>): Routes {
  return [
    {
      path: 'workbench',
      providers: [{ provide: PROVIDE_SIGNED_IN, useValue: provideSignedIn }],
      loadChildren: () => import('./workbench.module').then(m => m.WorkbenchModule),
    },
  ];
}
