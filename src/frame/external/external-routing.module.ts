import { NgModule } from '@angular/core';
import { RouterModule, mapToCanActivate, mapToResolve } from '@angular/router';
import { ChatExternalModeResolver } from './chat-external-mode.resolver';
import { ExternalComponent } from './external.component';
import { ExternalRoute } from '~/core/enums/routes';
import { AuthGuard } from '~/core/start/auth.guard';
import { comingLater } from '~/frame/coming-later/coming-later';
import { ChatGuard } from '~/frame/guards/chat.guard';

@NgModule({
  imports: [
    RouterModule.forChild([
      {
        path: '',
        component: ExternalComponent,
        canActivate: mapToCanActivate([AuthGuard]),
        resolve: { chatExternalModeResolve: mapToResolve(ChatExternalModeResolver) },
        children: [
          comingLater(ExternalRoute.Chat, 'COMING_LATER.EXTERNAL_CHAT', { canActivate: mapToCanActivate([ChatGuard]) }),
          { path: '', pathMatch: 'full', redirectTo: ExternalRoute.Chat },
        ],
      },
    ]),
  ],
})
export class ExternalRoutingModule {}
