import { NgModule } from '@angular/core';
import { RouterModule, mapToCanActivate, mapToResolve } from '@angular/router';
import { ChatExternalModeResolver } from './chat-external-mode.resolver';
import { ExternalComponent } from './external.component';
import { ExternalRoute } from '~/core/enums/routes';
import { AuthGuard } from '~/core/start/auth.guard';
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
          {
            path: ExternalRoute.Chat,
            canActivate: mapToCanActivate([ChatGuard]),
            loadChildren: () => import('~/chat/chat.module').then(m => m.ChatModule),
          },
          { path: '', pathMatch: 'full', redirectTo: ExternalRoute.Chat },
        ],
      },
    ]),
  ],
})
export class ExternalRoutingModule {}
