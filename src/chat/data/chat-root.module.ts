import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { ChatStates } from './chat-states';
import { TimeZoneStoreModule } from '~/core/session/time-zone-store.module';
import { assertImportedOnce } from '~/core/start/imported-once';

@NgModule({ imports: [TimeZoneStoreModule], providers: [provideStates(ChatStates)] })
export class ChatRootModule {
  constructor() {
    assertImportedOnce(ChatRootModule, 'ChatModule');
  }
}
