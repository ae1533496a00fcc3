import { GetSavedMessagesCount } from '../chat-messages.actions';
import { SendStatus } from '~/core/enums/chat';
import { Attachment } from '~/core/models/attachment';
import { ChatMessageBase } from '~/core/models/chat-message-base';
import { MessageReaction } from '~/core/models/message-reaction';
import * as HubActions from '~/hub/hub.actions';
import { aContact, aMessage } from '~/testing/chat';
import { outline, setUpHistory } from '~/testing/chat-history';

const { id } = aMessage(1);
const reaction = (reactionId: number) => new MessageReaction({ id: reactionId, messageId: id });
const file = (fields: Partial<Attachment>) => new Attachment({ id: 3, messageId: id, uuid: 'file', ...fields });

function setUp() {
  const chat = setUpHistory({ lastIndexNumber: 2 });
  chat.openWith([
    aMessage(1, { isUnread: true, reactions: [reaction(7)], attachments: [file({ title: 'Plan' })] }),
    aMessage(2, { isUnread: true, senderId: 1 }),
  ]);
  return chat;
}

describe('hub events about a message', () => {
  it.each<[string, object | object[], object]>([
    [
      'an upload',
      new HubActions.HubUploadedAttachment(file({ title: '<b>.png', content: 'b.png' }), 1, 2),
      { attachments: [{ content: 'b.png', titleColored: '&lt;b&gt;.png' }] },
    ],
    [
      'link previews',
      new HubActions.HubProcessedExternalLinks(id, '[extlink]{"title":"Map"}[/extlink]'),
      { externalLinks: [{ title: 'Map' }] },
    ],
    [
      'a changed sender',
      new HubActions.HubAddOrUpdateContacts([aContact(2, { firstName: 'Ada', programIds: [1, 9] })]),
      { sender: { name: 'Ada', programIds: [1] } },
    ],
    ['a confirmation', new HubActions.HubReadMessage({ messageId: id, conversationId: 1 }), { isConfirmed: true }],
    ['reading elsewhere', new HubActions.HubReadMessages(1, 1), { isUnread: false }],
    ['reading in another conversation', new HubActions.HubReadMessages(2, 5), { isUnread: true }],
    ['a reader', new HubActions.HubAddReadStatus([id]), { isMessageRead: true }],
    [
      'reactions, each once',
      [8, 8, 7].map(reactionId => new HubActions.HubAddMessageReaction(reaction(reactionId))),
      { reactions: [{ id: 8 }, { id: 7 }] },
    ],
    ['a reaction taken back', new HubActions.HubDeleteMessageReaction(7), { reactions: [] }],
    ['saving', new HubActions.HubMessageSaved(aMessage(1)), { isSaved: true }],
    ['unsaving', new HubActions.HubMessageUnsaved(1, id), { isSaved: false }],
  ])('change list and window, and no other message: %s', (_, events, fields) => {
    const { start, copiesOf } = setUp();
    const [other] = copiesOf(2);
    start(events);
    expect(copiesOf(1)).toMatchObject([fields, fields]);
    expect(copiesOf(2)[1]).toBe(other);
  });

  it('take a confirmed request off the open ones', () => {
    const { holdChat, start, state } = setUp();
    holdChat({ messages: { requiredActions: [aMessage(1), aMessage(2)], savedMessages: [aMessage(1)] } });
    start(new HubActions.HubReadMessage({ messageId: id, conversationId: 1 }));
    expect(state()).toMatchObject({ requiredActions: [{ indexNumber: 2 }], savedMessages: [{ isConfirmed: true }] });
  });

  it('put a saved message first, built and once, and count also those that are not loaded', () => {
    const { holdChat, start, state, dispatchedOf } = setUp();
    holdChat({ messages: { savedMessages: [aMessage(9, { conversationId: 2 })], savedMessagesCount: 30 } });
    const record = new ChatMessageBase({ id, conversationId: 1, indexNumber: 1, body: 'Raw' });
    start([new HubActions.HubMessageSaved(record), new HubActions.HubMessageSaved(record)]);
    expect(state()).toMatchObject({ savedMessages: [{ bodyColored: 'Raw' }, {}], savedMessagesCount: 31 });

    start(new HubActions.HubMessageUnsaved(1, 555));
    expect(state().savedMessagesCount).toBe(30);

    start(new HubActions.HubMessagesUnsaved(1));
    expect(outline(state().savedMessages)).toEqual([9]);
    expect(dispatchedOf(GetSavedMessagesCount)).toMatchObject([{ forceUpdate: true }]);
  });

  it('tell the composer of a file that has gone up, and leave its other entries', () => {
    const { holdChat, start, state } = setUp();
    const other = aMessage(2, { attachedFiles: [] });
    holdChat({ messages: { notSent: [aMessage(1, { attachments: [file({ title: 'Plan' })] }), other] } });
    start(new HubActions.HubUpdateAttachmentStatus(file({ status: SendStatus.Sent, content: 'plan.png' }), 1));
    expect(state().notSent[0]).toMatchObject({
      attachments: [{ content: 'plan.png' }],
      attachedFiles: [{ name: 'Plan', status: SendStatus.Sent }],
    });
    expect(state().notSent[1]).toBe(other);
  });
});
