import { ConversationVisibility } from '~/core/enums/chat';
import { Conversation } from './conversation';

describe('Conversation', () => {
  beforeEach(() => vi.useFakeTimers({ now: new Date(2025, 2, 5, 12) }));
  afterEach(() => vi.useRealTimers());

  it.each([
    ['Today', '09:05 am', new Date(2025, 2, 5, 9, 5)],
    ['Yesterday', '12:00 am', new Date(2025, 2, 5)],
    ['This Week', 'Tue', new Date(2025, 2, 4)],
    ['This Week', 'Wed', new Date(2025, 1, 26, 0, 1)],
    ['Older Messages', '2/26/2025', new Date(2025, 1, 26)],
  ])('a conversation is listed under the day of its last message ("%s", %s)', (day, lastMessageDateTitle, time) => {
    expect(new Conversation({ lastTimeStampUtc: time.getTime() / 1000 })).toMatchObject({ day, lastMessageDateTitle });
  });

  it('a conversation without messages is listed under "Unknown time"', () => {
    expect(new Conversation()).toMatchObject({ day: 'Unknown time', lastMessageDate: null, lastMessageDateTitle: '' });
  });

  it.each([
    ['not hidden', undefined, ConversationVisibility.Visible],
    ['hidden', true, ConversationVisibility.Hidden],
  ])('a conversation is visible unless the user has hidden it (%s)', (_, isHide, isVisible) => {
    expect(new Conversation({ isHide })).toMatchObject({ isVisible });
  });

  it('a conversation from "Today" is listed under "Yesterday" when its day is calculated again the next day', () => {
    const conversation = new Conversation({ lastTimeStampUtc: Date.now() / 1000, isHide: false });
    vi.setSystemTime(new Date(2025, 2, 6, 12));
    expect(new Conversation({ ...conversation, constructed: true })).toMatchObject({
      day: 'Today',
      lastMessageDateTitle: '12:00 pm',
      isVisible: ConversationVisibility.Visible,
    });
    expect(new Conversation(conversation).day).toBe('Yesterday');
  });
});
