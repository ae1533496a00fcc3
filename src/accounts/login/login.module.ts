import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { NgxsModule } from '@ngxs/store';
import { LoginComponent } from './login.component';
import { LoginState } from './login.state';
import { comingLater } from '~/frame/coming-later/coming-later';

@NgModule({
  imports: [
    NgxsModule.forFeature([LoginState]),
    RouterModule.forChild([
      { path: '', pathMatch: 'full', redirectTo: 'login' },
      { path: 'login', component: LoginComponent },
      comingLater('self-registration', 'COMING_LATER.REGISTRATION'),
      comingLater('forgot-password', 'COMING_LATER.FORGOT_PASSWORD'),
    ]),
  ],
})
export class LoginModule {}
