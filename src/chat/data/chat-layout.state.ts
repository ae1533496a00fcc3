import { Injectable } from '@angular/core';
import { Action, Selector, State, type StateContext } from '@ngxs/store';
import { SetChatExternal } from './chat-layout.actions';

export interface ChatLayoutStateModel {
  /** The chat runs in an area of its own, outside the member area. */
  isExternal: boolean;
}

@State<ChatLayoutStateModel>({ name: 'chatLayout', defaults: { isExternal: false } })
@Injectable()
export class ChatLayoutState {
  @Selector()
  static isExternal({ isExternal }: ChatLayoutStateModel) {
    return isExternal;
  }

  @Action(SetChatExternal)
  setExternal({ patchState }: StateContext<ChatLayoutStateModel>, { isExternal }: SetChatExternal) {
    patchState({ isExternal });
  }
}
