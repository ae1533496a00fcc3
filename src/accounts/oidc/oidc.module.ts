import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LoginOidcComponent } from './login-oidc.component';
import { OidcLogoutComponent } from './oidc-logout.component';

@NgModule({
  imports: [
    RouterModule.forChild([
      { path: '', pathMatch: 'full', redirectTo: 'login' },
      { path: 'login', component: LoginOidcComponent },
      { path: 'logout', component: OidcLogoutComponent },
    ]),
  ],
})
export class OIDCModule {}
