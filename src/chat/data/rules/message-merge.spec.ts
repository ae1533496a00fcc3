import { copyMessage } from './copy-message';
import type { MessageProcessingContext } from './message-processing-context';
import { MessageHelper } from './message.helper';
import { MediaType, MessageCopyStatus, MessageType } from '~/core/enums/chat';
import { AttachedFile } from '~/core/models/attached-file';
import { Attachment } from '~/core/models/attachment';
import type { ChatMessage } from '~/core/models/chat-message';
import { aContact, aConversation, aMessage } from '~/testing/chat';

const data = {
  userId: 1,
  teamIds: [1, 2],
  contacts: [aContact(1), aContact(2, { programIds: [1, 9] }), aContact(3)],
  files: [],
  conversation: aConversation(1, { personIds: [1, 2, 3, 99] }),
};

/** Frozen, as the store's lists are. */
function merge(existing: ChatMessage[], newMessages: ChatMessage[], more?: Partial<MessageProcessingContext>) {
  [existing, newMessages, ...existing, ...newMessages].forEach(Object.freeze);
  return MessageHelper.processChatMessages({
    existingMessages: existing,
    newMessages,
    conversationId: 1,
    data,
    ...more,
  });
}

/** Of the message that would get this index number. */
const echoOf = (index: number, fields?: Partial<ChatMessage>) =>
  aMessage(index, { id: undefined, indexNumber: undefined, ...fields });
const page = (...indexes: number[]) => indexes.map(index => aMessage(index));
const orderOf = (messages: ChatMessage[]) => messages.map(({ indexNumber }) => indexNumber ?? 'echo');
const marked = (messages: ChatMessage[], mark: keyof ChatMessage) => orderOf(messages.filter(m => m[mark]));

describe('merging messages', () => {
  it.each([
    ['pages that overlap, in any order', page(3, 4), page(5, 2, 3, 1, 2), [1, 2, 3, 4, 5]],
    ['a page of another conversation', page(2, 1), [aMessage(3, { conversationId: 2 })], [1, 2]],
    ['the copy after its echo', [aMessage(1), echoOf(2)], page(2), [1, 2]],
    ['the echo after its copy', page(1, 2), [echoOf(2)], [1, 2]],
    ['echo and copy together', [], [echoOf(1), aMessage(1), echoOf(1)], [1]],
    ['an echo twice', [echoOf(1)], [echoOf(1)], ['echo']],
    ['echoes by their time', [echoOf(9), echoOf(2)], page(1, 3), [1, 'echo', 3, 'echo']],
    ['an echo of the same second', [echoOf(1, { uuid: 'mine' })], page(1), [1, 'echo']],
  ])('holds each once and in order: %s', (_case, existing, arrived, order) => {
    expect(orderOf(merge(existing, arrived))).toEqual(order);
  });

  it('keeps echoes of one second in the order in which they were sent', () => {
    const echoes = ['c', 'a', 'b'].map(uuid => echoOf(5, { uuid }));
    expect(merge(echoes, page(1)).map(({ uuid }) => uuid)).toEqual([aMessage(1).uuid, 'c', 'a', 'b']);
  });

  it('keeps the marks of a message that comes again', () => {
    const held = merge([], [aMessage(1, { isUnread: true, isFirstMessageOfConversation: true }), aMessage(2)]);
    const [edited] = merge(held, [aMessage(1, { body: 'edited' })], { processFirstUnreadMessage: false });
    expect(edited).toMatchObject({ body: 'edited', isFirstUnreadMessage: true, isFirstMessageOfConversation: true });
  });

  it('copies only the messages that change', () => {
    const held = merge([], page(1, 2, 3));
    const longer = merge(held, page(4));
    expect(held.map((message, i) => message === longer[i])).toEqual([true, true, false]);
    expect(merge([], longer).every((message, i) => message === longer[i])).toBe(true);
    expect(merge(held, [])).toBe(held);
  });

  it('comes to the same list message by message as all at once', () => {
    const open = { processFirstUnreadMessage: false };
    const arrivals = [1, 2, 3, 4, 6, 5, 7, 7, 8, 9].map(index => aMessage(index, { senderId: index % 4 ? 2 : 3 }));
    const oneByOne = arrivals.reduce<ChatMessage[]>((held, message) => merge(held, [message], open), []);
    expect(oneByOne).toEqual(merge([], arrivals, open));
    expect(merge(oneByOne, page(10), open)[7]).toBe(oneByOne[7]);
  });

  it('moves the mark of the first unread message only when asked to', () => {
    const held = merge([], [aMessage(1), aMessage(2, { isUnread: true }), aMessage(3, { isUnread: true })]);
    expect(marked(held, 'isFirstUnreadMessage')).toEqual([2]);
    const read = held.with(1, copyMessage(held[1], { isUnread: false }));
    expect(marked(merge(read, page(4), { processFirstUnreadMessage: false }), 'isFirstUnreadMessage')).toEqual([2]);
    expect(marked(merge(read, page(4)), 'isFirstUnreadMessage')).toEqual([3]);
  });
});

describe('clusters', () => {
  const evening = new Date(2024, 2, 5, 23, 40).getTime() / 1000;
  const system = { messageType: MessageType.SystemAddPerson };
  const call = { messageType: MessageType.VideoCallStarted };

  it.each([
    ['600 seconds', {}, { createTime: evening + 600 }, [1], [2]],
    ['601 seconds', {}, { createTime: evening + 601 }, [1, 2], [1, 2]],
    ['another sender', {}, { senderId: 3 }, [1, 2], [1, 2]],
    ['after a system message', system, {}, [1, 2], [1, 2]],
    ['after a call', call, {}, [1, 2], [1, 2]],
    ['before a call', {}, call, [1], [1, 2]],
  ])('%s', (_case, first, second, starts, ends) => {
    const messages = merge(
      [],
      [first, second].map((fields, i) => aMessage(i + 1, { createTime: evening, ...fields })),
    );
    expect(marked(messages, 'isFirstMessageOfUser')).toEqual(starts);
    expect(marked(messages, 'isLastMessageOfUser')).toEqual(ends);
  });

  it('begin anew after midnight, and join when an older page arrives', () => {
    const at = (index: number, minutes: number) => aMessage(index, { createTime: evening + minutes * 60 });
    const messages = merge(merge([], [at(2, 19), at(3, 21)]), [at(1, 18)]);
    expect(marked(messages, 'isFirstMessageOfDay')).toEqual([1, 3]);
    expect(marked(messages, 'isFirstMessageOfUser')).toEqual([1, 3]);
  });
});

describe('completing messages', () => {
  it('names sender, recipients and sent copies', () => {
    const request = aMessage(2, {
      senderId: 1,
      personIds: [2, 99],
      passedPersonIds: [3],
      sms: MessageCopyStatus.Error,
    });
    const messages = merge([], [aMessage(1), request, aMessage(3, { senderId: 99 })], {
      sentEmailIds: new Set([request.uuid]),
    });
    expect(messages).toMatchObject([
      { ownMessage: false, sender: { id: 2, programIds: [1] }, personIds: [2, 3], email: undefined },
      {
        ownMessage: true,
        personIds: [2],
        totalPersonIds: [2, 3],
        email: MessageCopyStatus.Sent,
        sms: MessageCopyStatus.Error,
      },
      { sender: null },
    ]);
  });

  it('does not give a message the members of another conversation', () => {
    expect(merge([], [aMessage(1, { conversationId: 2 })], { conversationId: 2 })[0].personIds).toEqual([]);
  });

  it('shows files from this device until the server has them', () => {
    const createObjectURL = vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:local');
    const attachment = (uuid: string, content?: string) =>
      new Attachment({ uuid, title: uuid, content, mediaType: MediaType.Image });
    const files = [
      new AttachedFile({ uuid: 'web', file: new Blob() }),
      new AttachedFile({ uuid: 'phone', file: new Blob(), tempPath: 'file:///copy' }),
      new AttachedFile({ uuid: 'stored', attachment: attachment('stored', '/stored') }),
      new AttachedFile({ uuid: 'done', file: new Blob() }),
    ];
    const attachments = [
      ...['web', 'phone', 'stored', 'foreign'].map(id => attachment(id)),
      attachment('done', '/done'),
    ];
    const message = aMessage(1, { attachments, messageType: MessageType.Acknowledge });
    const contentsOf = ([{ attachments }]: ChatMessage[]) => attachments!.map(({ content }) => content);

    const merged = merge([], [message], { data: { ...data, files } });
    expect(contentsOf(merged)).toEqual(['blob:local', 'file:///copy', '/stored', undefined, '/done']);
    const required = MessageHelper.processMessagesWithRequiredActions([message], { ...data, files });
    expect(contentsOf(required).slice(0, 2)).toEqual(['blob:local', 'blob:local']);
    expect(required[0]).toMatchObject({ isFirstMessageOfUser: true, isLastMessageOfUser: true, personIds: [2, 3] });
    expect(createObjectURL).toHaveBeenCalledTimes(2);
    createObjectURL.mockRestore();
  });
});
