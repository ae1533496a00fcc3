import { NgModule } from '@angular/core';
import { ExternalRoutingModule } from './external-routing.module';
import { OverlaysModule } from '~/core/dialogs/overlays.module';
import { APP_MENU } from '~/frame/data/app-menu';

@NgModule({
  imports: [ExternalRoutingModule, OverlaysModule],
  providers: [{ provide: APP_MENU, useValue: [] }],
})
export class ExternalModule {}
