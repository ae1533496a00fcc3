import { TestBed } from '@angular/core/testing';
import * as ChatMessagesActions from '../chat-messages.actions';
import { ConversationType, MessageType } from '~/core/enums/chat';
import { FeatureKind } from '~/core/enums/features';
import { Attachment } from '~/core/models/attachment';
import { KeptWork } from '~/core/session/kept-work';
import { aContact, aConversation, aMessage } from '~/testing/chat';
import { aFile, setUpOpenChat } from '~/testing/open-chat';

describe('drafts', () => {
  it('keep text, files and quote while another conversation is written in', () => {
    const { store, type, switchTo, draft, state } = setUpOpenChat();
    type('Hello');
    store.dispatch([
      new ChatMessagesActions.AttachFileToNotSentMessage(1, aFile('a')),
      new ChatMessagesActions.ReplyToMessage(aMessage(1)),
    ]);
    switchTo(2);
    store.dispatch([
      new ChatMessagesActions.InitNotSentMessage(2),
      new ChatMessagesActions.UpdateBodyOfNotSentMessage(2, 'Other', 'Other'),
      new ChatMessagesActions.RemoveAttachedFileInNotSentMessage(aFile('a')),
      new ChatMessagesActions.RemoveQuotedNotSentMessage(),
      new ChatMessagesActions.InitNotSentMessage(1),
    ]);
    expect(state().notSent).toMatchObject([
      { body: 'Hello', attachedFiles: [{ name: 'a', muid: draft().uuid }], parsedQuotedMessage: { messageId: 100001 } },
      { body: 'Other', attachedFiles: [] },
    ]);
  });

  it('replace a snippet in its place, and lose the one that is removed', () => {
    const { store, draft } = setUpOpenChat();
    const add = (uid: string, content: string) =>
      new ChatMessagesActions.AddCodeToNotSentMessage(1, { uid, content, language: 'html', title: '' });
    store.dispatch([add('a', 'old'), add('b', 'second'), add('c', 'third'), add('a', 'new')]);
    store.dispatch(new ChatMessagesActions.RemoveAddedCodeInNotSentMessage(draft().codes![1]));
    expect(draft().codes!.map(({ content }) => content)).toEqual(['new', 'third']);
  });

  it('quote the beginning of a message, also in a conversation that was never shown', () => {
    const { store, draft } = setUpOpenChat();
    const attachments = [...'abcde'].map(title => new Attachment({ title }));
    const message = aMessage(1, { conversationId: 2, body: ` ${'x'.repeat(400)}`, attachments, sender: aContact(2) });
    store.dispatch(new ChatMessagesActions.ReplyToMessage(message));
    expect(draft(2).parsedQuotedMessage).toMatchObject({
      body: 'x'.repeat(300),
      attachments: [{ text: 'a' }, { text: 'b' }, { text: 'c' }],
      isManyAttachments: true,
      senderName: 'Person 2',
    });
  });

  it('count from 0 again once sent, so that a second Enter sends nothing', () => {
    const { send, shown } = setUpOpenChat([]);
    send('Hello');
    send();
    expect(shown()).toHaveLength(1);
  });

  it('are there after a page load, and a sign-out asks nothing', () => {
    const { store, send, holdConversations } = setUpOpenChat();
    const write = (id: number, text: string) =>
      store.dispatch(new ChatMessagesActions.UpdateBodyOfNotSentMessage(id, text, text));
    send('Sent');
    write(2, 'An answer');
    store.dispatch([
      new ChatMessagesActions.ReplyToMessage(aMessage(1, { conversationId: 2 })),
      new ChatMessagesActions.ChangeTypeOfNotSentMessage(2, MessageType.Acknowledge),
      new ChatMessagesActions.AddCodeToNotSentMessage(2, { language: 'html', title: 'A', content: '<b>' }),
    ]);
    write(3, 'A comment, which the wall keeps');
    const wall = { type: ConversationType.Feature, featureType: FeatureKind.Dashboard };
    holdConversations([aConversation(1), aConversation(2), aConversation(3, wall)], 1);
    window.dispatchEvent(new Event('pagehide'));
    expect([KeptWork.isThere(), KeptWork.isUnsent()]).toEqual([true, false]);

    TestBed.resetTestingModule();
    const { draft } = setUpOpenChat();
    expect([1, 2, 3].map(id => draft(id)?.body)).toEqual(['', 'An answer', undefined]);
    expect(draft(2)).toMatchObject({
      messageType: MessageType.Acknowledge,
      parsedQuotedMessage: { body: 'Message 1' },
      codes: [{ content: '<b>', muid: draft(2).uuid }],
    });
  });
});

describe('sharing a position', () => {
  const position = { latitude: -12.7, longitude: 45.2 };
  const choose = (kind: MessageType) => new ChatMessagesActions.ChangeTypeOfNotSentMessage(1, kind);

  function setUp() {
    const chat = setUpOpenChat();
    const outcome = chat.start(choose(MessageType.ShareLocation));
    return { ...chat, device: chat.positions[0], answered: () => vi.waitUntil(() => outcome() === 'succeeded') };
  }

  it.each([
    [MessageType.ShareLocation, MessageType.Conversation],
    [MessageType.Acknowledge, MessageType.Acknowledge],
  ])('writes it into the draft, which loses it on choosing kind %i', async (chosen, kind) => {
    const { store, device, answered, draft } = setUp();
    device.resolve(position);
    await answered();
    expect(draft()).toMatchObject({ checkInData: '[-12.7,45.2]', specialText: '-12 S 45 E' });
    store.dispatch(choose(chosen));
    expect(draft()).toMatchObject({ messageType: kind, checkInData: undefined, specialText: undefined });
  });

  it('says why it cannot be read, and goes back to a plain message', async () => {
    const { device, answered, draft, errorToasts } = setUp();
    device.reject(new Error('No signal'));
    await answered();
    expect(errorToasts()).toEqual(['No signal. Please turn on location on the your device']);
    expect(draft().messageType).toBe(MessageType.Conversation);
  });

  it.each(['resolve', 'reject'] as const)('ignores the device (%s) once sharing is switched off', async answer => {
    const { store, device, answered, draft, errorToasts } = setUp();
    store.dispatch(choose(MessageType.ShareLocation));
    device[answer](position);
    await answered();
    expect([draft().messageType, draft().checkInData, errorToasts()]).toEqual([
      MessageType.Conversation,
      undefined,
      [],
    ]);
  });
});
