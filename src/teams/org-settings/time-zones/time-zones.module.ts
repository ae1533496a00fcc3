import { NgModule } from '@angular/core';
import { RouterModule, mapToCanActivate, mapToResolve } from '@angular/router';
import { TimeZonesViewComponent } from './time-zones-view.component';
import { TimeZonesResolver } from './time-zones.resolver';
import { PrimaryMenuItem } from '~/frame/data/primary-menu-item';
import { PrimaryMenuItemGuard } from '~/frame/guards/primary-menu-item.guard';

enum TimeZonesRoute {
  View = 'view',
  Edit = 'edit',
}

@NgModule({
  imports: [
    RouterModule.forChild([
      { path: '', pathMatch: 'full', redirectTo: TimeZonesRoute.View },
      {
        path: TimeZonesRoute.View,
        component: TimeZonesViewComponent,
        data: { primaryMenuItem: PrimaryMenuItem.QvTimeZones },
        canActivate: mapToCanActivate([PrimaryMenuItemGuard]),
        resolve: { timeZones: mapToResolve(TimeZonesResolver) },
      },
    ]),
  ],
})
export class TimeZonesModule {}
