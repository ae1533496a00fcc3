import type { TestRequest } from '@angular/common/http/testing';
import { aContact, aConversation, aMessage, setUpChat } from './chat';
import * as ChatMessagesActions from '~/chat/data/chat-messages.actions';
import { LocationService, type Position } from '~/chat/data/location/location.service';
import { held } from '~/chat/data/messages/held-messages';
import { MessageLength } from '~/chat/data/messages/message-length';
import type { MessagesStateModel } from '~/chat/data/messages/messages-state.model';
import { MessageHelper } from '~/chat/data/rules/message.helper';
import { SendStatus } from '~/core/enums/chat';
import { AttachedFile } from '~/core/models/attached-file';
import type { ChatMessage } from '~/core/models/chat-message';
import type { Conversation } from '~/core/models/conversation';

/** Conversation 1 is open and shows these messages; 2 is not open. The test answers for the device's position. */
export function setUpOpenChat(messages = [aMessage(1)], conversation: Partial<Conversation> = {}) {
  const positions: { resolve(position: Position): void; reject(failure: unknown): void }[] = [];
  const getPosition = () => new Promise((resolve, reject) => positions.push({ resolve, reject }));
  const chat = setUpChat([{ provide: LocationService, useValue: { getPosition } }]);
  const { store } = chat;

  const lastIndexNumber = MessageHelper.getLastMessageIndexNumber(messages);
  const conversations = [aConversation(1, { lastIndexNumber, ...conversation }), aConversation(2)];
  const switchTo = (id: number) => chat.holdConversations(conversations, id);
  switchTo(1);
  chat.holdContacts([aContact(1), aContact(2)]);
  chat.holdChat({
    messages: {
      all: [{ conversationId: 1, messages }],
      currentMessages: messages,
      isLastCurrentMessageLoaded: conversations[0].lastIndexNumber === lastIndexNumber,
    },
  });
  store.dispatch(new ChatMessagesActions.InitNotSentMessage(1));

  const state = (): MessagesStateModel => store.snapshot().chatState.messages;
  const type = (text: string) => {
    const length = MessageHelper.getBodyCharactersCount(text);
    const counted = new MessageLength({ conversationId: 1, length, onlySpaces: MessageHelper.detectOnlySpaces(text) });
    store.dispatch([
      new ChatMessagesActions.UpdateBodyOfNotSentMessage(1, text, text),
      new ChatMessagesActions.SetMessagesLength([counted]),
    ]);
  };
  const send = (text?: string) => {
    if (text !== undefined) type(text);
    return chat.start(new ChatMessagesActions.PrepareAndSendMessage());
  };
  /** Takes the one open request whose path begins so. */
  const request = (path: string) => {
    const requests = chat.requestsTo(path);
    expect(requests, path).toHaveLength(1);
    return requests[0];
  };
  return {
    ...chat,
    positions,
    state,
    switchTo,
    type,
    send,
    request,
    draft: (id = 1) => state().notSent.find(({ conversationId }) => conversationId === id)!,
    held: (id = 1) => held(state(), id),
    shown: () => state().currentMessages,
  };
}

export function aFile(name: string) {
  const content = { file: new Blob([name]), type: 'text/plain', size: name.length };
  return new AttachedFile({ ...content, name, uuid: `uuid-${name}`, status: SendStatus.NotSent });
}

/** What the server makes of a posted message. */
export function storedCopy({ request }: TestRequest, indexNumber: number) {
  const { uuid, body, attachments }: ChatMessage = request.body;
  return aMessage(indexNumber, { uuid, body, attachments, senderId: 1 });
}

export function breakOff(request: TestRequest) {
  request.error(new ProgressEvent('error'));
}
