import { containsLastMessage, getLastIndexIfNewerExist, getFirstIndexIfOlderExist } from './history-ends';
import type { ChatMessage } from '~/core/models/chat-message';

const pendingMessage = {};
const createMessageAt = (indexNumber: number, fields = {}) => ({ indexNumber, ...fields });

it.each([
  ['the middle of the conversation', [createMessageAt(5), createMessageAt(6)], 9, 5, 6, false],
  ['all but the first message', [createMessageAt(2), createMessageAt(8)], 8, 2, undefined, true],
  ['only the first message', [createMessageAt(1)], 9, undefined, 1, false],
  [
    'the first message that a later member can see',
    [createMessageAt(7, { isFirstMessageOfConversation: true })],
    7,
    undefined,
    undefined,
    true,
  ],
  ['a message between pending ones', [pendingMessage, createMessageAt(5), pendingMessage], 9, 5, 5, false],
  ['a message newer than the known end', [createMessageAt(9), createMessageAt(10)], 9, 9, undefined, true],
  ['nothing before the first load', [], 9, undefined, undefined, false],
  ['nothing in an empty conversation', [], 0, undefined, undefined, true],
])(
  'older and newer messages can be loaded until both ends of the conversation are reached (loaded: %s)',
  (_case, loadedMessages, lastIndexNumber, indexBefore, indexAfter, isEndLoaded) => {
    const messages = loadedMessages as ChatMessage[];
    expect(getFirstIndexIfOlderExist(messages)).toBe(indexBefore);
    expect(getLastIndexIfNewerExist({ lastIndexNumber }, messages)).toBe(indexAfter);
    expect(containsLastMessage({ lastIndexNumber }, messages)).toBe(isEndLoaded);
  },
);
