import { MessageType } from '~/core/enums/chat';
import { Attachment } from './attachment';
import { ChatMessage } from './chat-message';

describe('ChatMessage', () => {
  it('reads its markup, and a copy without any keeps nothing of it', () => {
    const message = new ChatMessage({
      messageType: MessageType.Conversation,
      body: 'https://a.test/1.png',
      processedBody: '[extlink]{"url":"https://a.test"}[/extlink][qvcode][{"title":"a"}]',
      giphy: '{"title":"b"}',
      quotedMessage: '{oops',
    });
    expect(message).toMatchObject({
      externalImages: ['https://a.test/1.png'],
      externalLinks: [{ url: 'https://a.test' }],
      codes: [{ title: 'a' }],
      giphyData: { title: 'b' },
      parsedQuotedMessage: null,
      hasAttachments: true,
    });
    expect(new ChatMessage({ ...message, processedBody: '', giphy: '' })).toMatchObject({
      externalImages: undefined,
      externalLinks: undefined,
      codes: [],
      hasAttachments: false,
    });
  });

  it('keeps what was derived when told that it is right', () => {
    const message = new ChatMessage({ bodyText: '🙂', messageType: MessageType.Conversation });
    expect(new ChatMessage({ ...message, bodyText: 'text', constructed: true }).isEmojiOnly).toBe(true);
    expect(new ChatMessage({ ...message, bodyText: 'text' }).isEmojiOnly).toBe(false);
  });

  it.each([
    ['👩‍👩‍👧 ❤️ 🇺🇦', true],
    ['🙂 ok', false],
    ['', false],
  ])('tells whether "%s" is only emoji', (bodyText, isEmojiOnly) => {
    expect(new ChatMessage({ bodyText }).isEmojiOnly).toBe(isEmojiOnly);
  });

  it('makes no markup of a file name or an address', () => {
    const text = '<img src=x> a&notes';
    const html = '&lt;img src=x&gt; a&amp;notes';
    expect(new ChatMessage({ specialText: text, attachments: [new Attachment({ title: text })] })).toMatchObject({
      specialText: text,
      specialTextColored: html,
      attachments: [{ title: text, titleColored: html }],
    });
  });

  it('names each addressed person once', () => {
    expect(new ChatMessage({ personIds: [1, 2], passedPersonIds: [2, 3] }).totalPersonIds).toEqual([1, 2, 3]);
  });
});
