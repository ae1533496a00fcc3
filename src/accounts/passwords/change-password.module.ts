import { NgModule } from '@angular/core';
import { RouterModule, mapToCanActivate, mapToCanDeactivate } from '@angular/router';
import { ChangePasswordComponent } from './change-password.component';
import { TempPasswordGuard } from './temp-password.guard';

@NgModule({
  imports: [
    RouterModule.forChild([
      {
        path: ':id/:pass',
        component: ChangePasswordComponent,
        canActivate: mapToCanActivate([TempPasswordGuard]),
        canDeactivate: mapToCanDeactivate([TempPasswordGuard]),
      },
      { path: '**', redirectTo: '/login' },
    ]),
  ],
})
export class ChangePasswordModule {}
