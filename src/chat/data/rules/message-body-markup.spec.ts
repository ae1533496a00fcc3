import { MessageHelper } from './message.helper';
import { MediaType, VideoStatus } from '~/core/enums/chat';
import { FileKind } from '~/core/enums/files';
import { AttachedFile } from '~/core/models/attached-file';
import { ChatMessage } from '~/core/models/chat-message';
import type { QuotedMessage } from '~/core/models/quoted-message';
import { cleanMessage } from '~/core/sanitiser/clean-html';

const mentionStart = (id: number) => `<span data-id="${id}" class="callout" contenteditable="false">`;
const typed = (id: number, name: string) => `${mentionStart(id)}@${name}&nbsp;</span>`;
const stored = (id: number, name: string) => `${mentionStart(id)}@${name} </span>`;

describe('preparing a body', () => {
  it.each([
    ['mentions', `Hi ${typed(1, 'Ann')}and ${typed(12, 'Bo')}!`, `Hi ${stored(1, 'Ann')}and ${stored(12, 'Bo')}!`],
    ['a number right after a mention', `${typed(1, 'Ann')}5 laps`, `${stored(1, 'Ann')}5 laps`],
    ['a name with a pattern of its own', typed(1, '$&amp;'), stored(1, '$&')],
    ['a name of three words', typed(1, 'Ann Mary Lee'), '@Ann Mary Lee '],
    ['lines', 'one<div><b>two</b></div><br/>three<br>', 'one</br>two<br/>three<br>'],
    ['typed markup', '&lt;b&gt; &amp; co', '&lt;b&gt; & co'],
    ['a line break with attributes', 'a<br onclick="alert(1)">b', 'a<br>b'],
    ['a tag left open before a mention', `<img src=x ${typed(1, 'Ann')}`, `&lt;img src=x ${stored(1, 'Ann')}`],
    ['blanks', '&nbsp; \n', ' '],
    ['nothing', undefined, ''],
  ])('%s', (_case, html, body) => {
    expect(MessageHelper.prepareMessageBody(html)).toBe(body);
    expect(MessageHelper.prepareMessageBody(body)).toBe(body);
  });

  it('gives back a link that has only been opened for correction', () => {
    const body = 'https://club.example/?match=7&section=4 &lt;3';
    expect(MessageHelper.prepareMessageBody(cleanMessage(body))).toBe(body);
  });

  it('leaves no markup but line breaks and mentions in 500 hostile texts', () => {
    const failures = hostileTexts(500).filter(text => foreignNodes(MessageHelper.prepareMessageBody(text)).length);
    expect(failures).toEqual([]);
  });
});

describe('preparing a message', () => {
  const draft = (fields: Partial<ChatMessage>) =>
    Object.freeze(new ChatMessage({ ...MessageHelper.createEmptyMessage(7), ...fields, constructed: true }));
  const received = (message: ChatMessage) => new ChatMessage(JSON.parse(JSON.stringify(message)));

  it('brings snippets and a quote to the reader as they were written', () => {
    const codes = [{ language: 'js', title: 'a', content: 'split("[qvcode]")\n<b>' }];
    const parsedQuotedMessage = { messageId: 3, body: '<span data-' } as QuotedMessage;
    const written = draft({ codes, parsedQuotedMessage, isSms: true });
    const message = MessageHelper.prepareMessageForSend(written, 1, [2]);

    expect(message).toMatchObject({
      uuid: written.uuid,
      senderId: 1,
      personIds: [2],
      body: '',
      codes: [],
      isSms: true,
    });
    expect(received(message)).toMatchObject({ codes, parsedQuotedMessage, hasAttachments: true });
  });

  it.each([
    ['/giphy goal', 'goal'],
    ['/giphy&nbsp;2026', '2026'],
    ['try /giphy goal', null],
  ])('takes from "%s" the search %s, which is no GIF yet', (body, giphy) => {
    const message = MessageHelper.prepareMessageForSend(draft({ body }), 1);
    expect(message).toMatchObject({ giphy, processedBody: '', quotedMessage: null });
    expect(received(message).giphyData).toBeFalsy();
  });

  it('announces the attached files', () => {
    const video = { uuid: 'v', name: 'goal.mp4', type: 'video/mp4', mediaType: MediaType.Video, tempPath: 'file:///v' };
    const message = MessageHelper.prepareMessageForSend(draft({ attachedFiles: [new AttachedFile(video)] }), 1);
    expect(message.attachments).toMatchObject([
      {
        uuid: 'v',
        title: 'goal.mp4',
        content: 'file:///v',
        fileType: FileKind.Video,
        videoStatus: VideoStatus.Uploading,
      },
    ]);
  });

  it.each([
    [-33.87, 151.21, 'Sydney', '-33 S 151 E, Sydney'],
    [0.4, -0.2, null, '0 N 0 W'],
    [0, 0, '', '0 S 0 W'],
  ])('writes the position %d, %d', (latitude, longitude, address, specialText) => {
    const checkInData = `[${latitude},${longitude}]`;
    expect(MessageHelper.prepareLocation(latitude, longitude, address)).toEqual({ checkInData, specialText });
  });
});

/** Pieces of attacks, put together at random; the same texts at every run. */
function hostileTexts(count: number) {
  const pieces = [
    ...['<', '>', '</', '/>', '"', "'", '=', ' ', '\n', '\0', '<!--', '-->', '<![CDATA[', '<?', '<!', '&amp;', '&lt;'],
    ...[
      '<img src=x onerror=alert(1)',
      '<script>',
      '</script>',
      '<svg/onload=alert(1)>',
      '<a href="javascript:alert(1)">',
    ],
    ...['<br', '<BR/', '</br', '<br onclick=alert(1)>', '<br style="position:fixed">', ' onmouseover=alert(1)', 'img'],
    ...['<div>', '</div>', '<b>', '<style>', '<textarea>', "class=''", "style='a'", '<span', '</span>', '@clt1'],
    ...[typed(1, 'Ann'), typed(2, '<img/src=x/onerror=alert(1)'), typed(3, '<br/onclick=alert(1)>'), mentionStart(4)],
    mentionStart(5).replace('>', ' onclick="alert(1)">'),
  ];
  let seed = 12;
  const below = (limit: number) => (seed = (seed * 48_271) % 2_147_483_647) % limit;
  const text = () => Array.from({ length: 2 + below(10) }, () => pieces[below(pieces.length)]).join('');
  return Array.from({ length: count }, text);
}

/** The ">" would close a tag that the body has left open. */
function foreignNodes(body: string) {
  const template = document.createElement('template');
  template.innerHTML = `${body}'">`;
  const allowed = /^(<br>|<span data-id="\d+" class="callout" contenteditable="false">[^<]*<\/span>)$/;
  return [...template.content.childNodes].filter(
    node => node.nodeType !== Node.TEXT_NODE && !allowed.test((node as Element).outerHTML),
  );
}
