import { LocationStrategy, ViewportScroller } from '@angular/common';
import { NgModule, type Type } from '@angular/core';
import { RouteReuseStrategy, RouterModule, type Routes } from '@angular/router';
import { lazyProvider } from '@ngxs/store';
import { DataPreloadingStrategy } from './data-preloading-strategy';
import { developmentRoutes } from './development-routes';
import { reportFailedNavigation } from './failed-navigation';
import { PageReuse } from './page-reuse';
import { TabHistory } from './tab-history';

const signedInCode = () => import('./signed-in.module');
const provideSignedIn = lazyProvider(() => signedInCode().then(m => m.signedInProviders));

/** The area opens when the signed-in slices stand; a guard would be too late for the area's own slices. */
function signedIn(loadArea: () => Promise<Type<unknown>>) {
  return () => Promise.all([loadArea(), provideSignedIn()]).then(([area]) => area);
}

export const routes: Routes = [
  { path: 'manage-teams', loadChildren: signedIn(() => signedInCode().then(m => m.ManageTeamsModule)) },
  { path: 'zel', loadChildren: signedIn(() => signedInCode().then(m => m.ZelModule)) },
  { path: 'external', loadChildren: signedIn(() => signedInCode().then(m => m.ExternalModule)) },
  {
    path: 'invitation',
    loadChildren: () => import('~/accounts/invitations/invitation.module').then(m => m.InvitationModule),
  },
  {
    path: 'registration/:guid',
    loadChildren: () => import('~/accounts/registration/registration.module').then(m => m.RegistrationModule),
  },
  {
    path: 'change-password',
    loadChildren: () => import('~/accounts/passwords/change-password.module').then(m => m.ChangePasswordModule),
  },
  {
    path: 'org-settings',
    loadChildren: signedIn(() => import('~/teams/org-settings/org-settings.module').then(m => m.OrgSettingsModule)),
  },
  {
    path: 'team-settings',
    loadChildren: signedIn(() => import('~/teams/team-settings/team-settings.module').then(m => m.TeamSettingsModule)),
  },
  { path: 'oidc', loadChildren: () => import('~/accounts/oidc/oidc.module').then(m => m.OIDCModule) },
  ...developmentRoutes(provideSignedIn),
  { path: '', loadChildren: () => import('~/accounts/login/login.module').then(m => m.LoginModule) },
  { path: '**', redirectTo: 'manage-teams' },
];

/** Pages scroll within themselves. Asked before each navigation, the browser would lay out the whole page to answer. */
const stillDocument: Pick<ViewportScroller, 'getScrollPosition'> = { getScrollPosition: () => [0, 0] };

@NgModule({
  imports: [
    RouterModule.forRoot(routes, {
      useHash: true,
      onSameUrlNavigation: 'reload',
      canceledNavigationResolution: 'computed',
      paramsInheritanceStrategy: 'emptyOnly',
      preloadingStrategy: DataPreloadingStrategy,
      errorHandler: reportFailedNavigation,
    }),
  ],
  providers: [
    { provide: LocationStrategy, useClass: TabHistory },
    { provide: ViewportScroller, useValue: stillDocument },
    { provide: RouteReuseStrategy, useClass: PageReuse },
  ],
  exports: [RouterModule],
})
export class AppRoutingModule {}
