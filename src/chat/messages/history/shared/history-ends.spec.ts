import { holdsLastMessage, newerPageFrom, olderPageFrom } from './history-ends';
import type { ChatMessage } from '~/core/models/chat-message';

const echo = {};
const at = (indexNumber: number, more = {}) => ({ indexNumber, ...more });

describe('the ends of a history', () => {
  it.each([
    ['in the middle', [at(5), at(6)], 9, 5, 6, false],
    ['the second message leaves the first to be had', [at(2), at(8)], 8, 2, undefined, true],
    ['at the first message', [at(1)], 9, undefined, 1, false],
    [
      'where a later member’s history begins',
      [at(7, { isFirstMessageOfConversation: true })],
      7,
      undefined,
      undefined,
      true,
    ],
    ['between echoes', [echo, at(5), echo], 9, 5, 5, false],
    ['ahead of the conversation’s record', [at(9), at(10)], 9, 9, undefined, true],
    ['before the first load', [], 9, undefined, undefined, false],
    ['of an empty conversation', [], 0, undefined, undefined, true],
  ])('%s', (_, list, lastIndexNumber, older, newer, holdsLast) => {
    const messages = list as ChatMessage[];
    expect(olderPageFrom(messages)).toBe(older);
    expect(newerPageFrom({ lastIndexNumber }, messages)).toBe(newer);
    expect(holdsLastMessage({ lastIndexNumber }, messages)).toBe(holdsLast);
  });
});
