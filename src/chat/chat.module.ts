import { NgModule } from '@angular/core';
import { RouterModule, mapToResolve } from '@angular/router';
import { ChatsResolver, ContactsResolver } from './conversations/area/chat-area.resolvers';
import { ChatHostComponent } from './conversations/area/chat-host.component';
import { ChatsModule } from './conversations/area/chats.module';
import { VoiceRecorderModule } from './messages/voice/voice-recorder.module';
import { OverlaysModule } from '~/core/dialogs/overlays.module';
import { ChatRoute } from '~/core/enums/routes';
import { StartupResolver } from '~/core/start/startup.resolver';

/** The pages of the chat. They are shown in the main app, or in a browser window of their own. */
@NgModule({
  imports: [
    OverlaysModule,
    VoiceRecorderModule,
    RouterModule.forChild([
      {
        path: '',
        component: ChatHostComponent,
        resolve: {
          initial: mapToResolve(StartupResolver),
          chats: mapToResolve(ChatsResolver),
          contacts: mapToResolve(ContactsResolver),
        },
        children: [
          { path: '', pathMatch: 'full', redirectTo: ChatRoute.Chats },
          {
            path: ChatRoute.Chats,
            loadChildren: () => ChatsModule,
          },
          {
            path: ChatRoute.PrivateChat,
            loadChildren: () => import('./conversations/area/private-chat.component').then(m => m.PrivateChatModule),
          },
          {
            path: ChatRoute.Disabled,
            loadChildren: () => import('./conversations/area/disabled-chat.component').then(m => m.DisabledChatModule),
          },
        ],
      },
    ]),
  ],
})
export class ChatModule {}
