import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { NgxsModule } from '@ngxs/store';
import { LoginComponent } from './login.component';
import { LoginState } from './login.state';

@NgModule({
  imports: [
    NgxsModule.forFeature([LoginState]),
    RouterModule.forChild([
      { path: '', pathMatch: 'full', redirectTo: 'login' },
      { path: 'login', component: LoginComponent },
      {
        path: 'self-registration',
        loadComponent: () =>
          import('~/accounts/self-registration/self-registration.component').then(m => m.SelfRegistrationComponent),
      },
      {
        path: 'forgot-password',
        loadComponent: () =>
          import('~/accounts/forgot-password/forgot-password.component').then(m => m.ForgotPasswordComponent),
      },
    ]),
  ],
})
export class LoginModule {}
