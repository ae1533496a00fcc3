import { Directive, effect, untracked } from '@angular/core';
import { select } from '@ngxs/store';
import { Subject } from 'rxjs';
import { LoadAllContacts } from '~/chat/data/chat-contacts.actions';
import { InitNotSentMessage } from '~/chat/data/chat-messages.actions';
import { ConversationsSelectors } from '~/chat/data/conversations/conversations.selectors';
import { MessageMenuOption } from '~/chat/data/message-menu-option';
import { MessagesSelectors } from '~/chat/data/messages/messages.selectors';
import { BaseHubConnectionComponent } from '~/hub/base-hub-connection.component';
import { HubStateSelectors } from '~/hub/hub-state.selectors';

/** Base class of demo pages with a list of chat messages. Loads the data that this list needs. */
@Directive()
export abstract class HistoryHost extends BaseHubConnectionComponent {
  protected readonly members = select(ConversationsSelectors.members);
  protected readonly messageUid = select(ConversationsSelectors.messageUid);
  protected readonly messages = select(MessagesSelectors.currentConversationMessages);
  protected readonly editingIds = select(MessagesSelectors.editingIds);
  protected readonly isOnline = select(HubStateSelectors.isConnected);
  protected readonly options = [
    MessageMenuOption.AttachCode,
    MessageMenuOption.AttachFile,
    MessageMenuOption.ShareLocation,
  ];
  protected readonly older = new Subject<void>();
  protected readonly newer = new Subject<void>();

  constructor() {
    super();
    const openId = select(ConversationsSelectors.currentId);
    effect(() => {
      const id = openId();
      if (id) untracked(() => this.store.dispatch(new InitNotSentMessage(id)));
    });
  }

  protected loadAndOpenConversation(loadActions: object[], openAction: object) {
    const loads = this.store.dispatch([new LoadAllContacts(), ...loadActions]);
    this.subscriptions.push(loads.subscribe(() => this.store.dispatch(openAction)));
  }
}
