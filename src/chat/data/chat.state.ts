import { Injectable, inject } from '@angular/core';
import { Action, Selector, State, type StateContext } from '@ngxs/store';
import { tap } from 'rxjs';
import { ChatApiService } from './chat-api.service';
import { chatChildStates } from './chat-child-states';
import { CHAT_STATE } from './chat-state.token';
import { LoadUnreadMessagesCount } from './chat.actions';

export interface ChatStateModel {
  /** As the server counts them, over all conversations. */
  unreadCount: number;
}

@State<ChatStateModel>({
  name: CHAT_STATE,
  defaults: { unreadCount: 0 },
  children: chatChildStates,
})
@Injectable()
export class ChatState {
  private readonly api = inject(ChatApiService);

  @Selector()
  static unreadCount({ unreadCount }: ChatStateModel) {
    return unreadCount;
  }

  @Action(LoadUnreadMessagesCount)
  loadUnreadCount({ patchState }: StateContext<ChatStateModel>) {
    return this.api.getUnreadCount().pipe(tap(reply => patchState({ unreadCount: reply?.count ?? 0 })));
  }
}
