import { hasFooter } from './delivery';
import { changedPersonIds, namesOf } from './member-change';
import { quoteContent } from './quote-content';
import { countReactions } from './reactions/reaction-items';
import { readableText } from './readable-text';
import { AttachmentIconType } from '~/core/enums/attachment-icon-type';
import { MessageCopyStatus, MessageReactionKind, MessageType } from '~/core/enums/chat';
import { ChatMessage } from '~/core/models/chat-message';
import type { Contact } from '~/core/models/contact';
import { MessageReaction } from '~/core/models/message-reaction';
import type { QuotedMessage } from '~/core/models/quoted-message';

const contacts = [1, 2, 3, 11].map(id => ({ id, name: `P${id}`, firstName: 'P', lastName: `${id}` }) as Contact);

it.each<[Partial<ChatMessage>, boolean]>([
  [{}, false],
  [{ isLastMessageOfUser: true }, true],
  [{ id: 0 }, true],
  [{ sms: MessageCopyStatus.Sending }, true],
  [{ sms: MessageCopyStatus.Error }, true],
  [{ email: MessageCopyStatus.Error }, true],
  [{ isEdit: true }, true],
])('a message with %j has a footer: %s', (fields, expected) => {
  expect(hasFooter(new ChatMessage({ id: 1, body: 'Hi', messageType: MessageType.Conversation, ...fields }))).toBe(
    expected,
  );
});

it('copies the text that a reader sees', () => {
  const body = '<span data-id="1" class="callout">@Ann</span>&nbsp;1 &lt; 2<br>a</br>b<br />c&copy=1';
  expect(readableText(body)).toBe('@Ann 1 < 2\na\nb\nc&copy=1');
});

it.each([
  ['2&nbsp;1&nbsp;', 'P 2, P 1'],
  ['1&nbsp;9&nbsp;2&nbsp;3&nbsp;11&nbsp;12', 'P 1, gone, P 2, P 3, '],
])('names the members of the notice "%s"', (body, expected) => {
  expect(namesOf(changedPersonIds(new ChatMessage({ body })), contacts, 'gone')).toBe(expected);
});

it('counts reactions in their fixed order, and names the known among the ten oldest givers', () => {
  const given = (react: number, personId: number) => new MessageReaction({ react, personId, updateTime: personId });
  const smiles = Array.from({ length: 12 }, (_, place) => given(MessageReactionKind.GrinningFace, 12 - place));
  expect(countReactions([...smiles, given(99, 1), given(MessageReactionKind.ThumbsUp, 2)], contacts)).toMatchObject([
    { emoji: '👍', count: 1, names: ['P2'], others: 0 },
    { emoji: '😃', count: 12, names: ['P1', 'P2', 'P3'], others: 2 },
  ]);
});

it.each([
  [[{ type: AttachmentIconType.Pdf }, { type: 'IMAGE-URI' }, null, { type: 'constructor' }], 1],
  [Array(9).fill({ type: AttachmentIconType.Pdf }), 3],
  ['none', 0],
  [undefined, 0],
])('draws of the labels %j only those of a known kind', (attachments, count) => {
  expect(quoteContent({ attachments } as QuotedMessage).lines).toHaveLength(count);
});

it('leaves out of a quote what would throw on its way into the page', () => {
  const trap = { toString: 1 };
  const attachments = [{ type: AttachmentIconType.Pdf, text: trap, passed: trap }];
  const quote: unknown = { senderName: trap, body: trap, createTime: trap, attachments };
  expect(quoteContent(quote as QuotedMessage)).toMatchObject({
    senderName: '',
    body: '',
    createTime: null,
    lines: [{ text: '', passed: 0 }],
  });
});
