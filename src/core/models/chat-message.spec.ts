import { MessageType } from '~/core/enums/chat';
import { Attachment } from './attachment';
import { ChatMessage } from './chat-message';

describe('ChatMessage', () => {
  const messageWithMarkup = {
    messageType: MessageType.Conversation,
    body: 'https://a.test/1.png',
    processedBody: '[extlink]{"url":"https://a.test"}[/extlink][qvcode][{"title":"a"}]',
    giphy: '{"title":"b"}',
    quotedMessage: '{oops',
  };

  it('links, images, code and GIFs are read from the text of a chat message', () => {
    expect(new ChatMessage(messageWithMarkup)).toMatchObject({
      externalImages: ['https://a.test/1.png'],
      externalLinks: [{ url: 'https://a.test' }],
      codes: [{ title: 'a' }],
      giphyData: { title: 'b' },
      parsedQuotedMessage: null,
      hasAttachments: true,
    });
  });

  it('an edited chat message loses its old link previews and images when its text is deleted', () => {
    const message = new ChatMessage(messageWithMarkup);
    expect(new ChatMessage({ ...message, processedBody: '', giphy: '' })).toMatchObject({
      externalImages: undefined,
      externalLinks: undefined,
      codes: [],
      hasAttachments: false,
    });
  });

  it('the text of a copied chat message isn’t evaluated again if the copy has the flag "constructed"', () => {
    const message = new ChatMessage({ bodyText: '🙂', messageType: MessageType.Conversation });
    expect(new ChatMessage({ ...message, bodyText: 'text', constructed: true }).isEmojiOnly).toBe(true);
    expect(new ChatMessage({ ...message, bodyText: 'text' }).isEmojiOnly).toBe(false);
  });

  it.each([
    ['👩‍👩‍👧 ❤️ 🇺🇦', true],
    ['🙂 ok', false],
    ['', false],
  ])('a chat message is shown as large emoji only if it contains no other text ("%s")', (bodyText, isEmojiOnly) => {
    expect(new ChatMessage({ bodyText }).isEmojiOnly).toBe(isEmojiOnly);
  });

  it('HTML in the file names of a chat message is shown as plain text', () => {
    const text = '<img src=x> a&notes';
    const html = '&lt;img src=x&gt; a&amp;notes';
    expect(new ChatMessage({ specialText: text, attachments: [new Attachment({ title: text })] })).toMatchObject({
      specialText: text,
      specialTextColored: html,
      attachments: [{ title: text, titleColored: html }],
    });
  });

  it('each recipient of a chat message is counted only once', () => {
    expect(new ChatMessage({ personIds: [1, 2], passedPersonIds: [2, 3] }).totalPersonIds).toEqual([1, 2, 3]);
  });
});
