import { SearchText } from './search-text';
import { MessageType } from '~/core/enums/chat';
import { Attachment } from '~/core/models/attachment';
import { aMessage } from '~/testing/chat';

const mention = '<span data-id="12" class="callout" contenteditable="false">@Callum </span>';
const files = (...titles: string[]) => titles.map(title => new Attachment({ title }));

/** Yellow hits in square brackets, the green one in braces. */
const plain = (html?: string) =>
  html?.replace(/<span class="(green|yellow) black">(.*?)<\/span>/g, (_, colour, hit) =>
    colour === 'green' ? `{${hit}}` : `[${hit}]`,
  );

describe('SearchText', () => {
  it.each([
    ['goal', 'Goal, GOAL and goal', '[Goal], {GOAL} and [goal]'],
    ['call', `${mention}call`, `${mention.replace('@Call', '@[Call]')}{call}`],
    ['span', mention, mention],
    ['a<br>b', 'a<br>b', 'a<br>b'],
    ['(1.*)', '(1.*) (123)', '[(1.*)] (123)'],
    ['<b>', 'use &lt;b&gt;', 'use [&lt;b&gt;]'],
    ['lt;', '&lt;3 halt;', '&lt;3 ha[lt;]'],
    ['Q&A', 'Q&A, q&amp;a', '[Q&A], {q&amp;a}'],
    ['1 &', '1 &lt; 2', '1 &lt; 2'],
    ['гол', 'ГОЛ $&', '[ГОЛ] $&'],
  ])('finds %s in %s', (search, body, coloured) => {
    const text = new SearchText(search);
    const message = aMessage(1, { body });
    expect(plain(text.colour(message, 2).bodyColored)).toBe(coloured);
    expect(text.countIn(message)).toBe(coloured.match(/[[{]/g)?.length ?? 0);
  });

  it('numbers on through the names of files, and lets no markup out of them', () => {
    const message = aMessage(1, { body: '', attachments: files('<img> plan', 'Plan & amp') });
    const { attachments } = new SearchText('plan').colour(message, 2);
    expect(attachments?.map(file => plain(file.titleColored))).toEqual(['&lt;img&gt; [plan]', '{Plan} &amp; amp']);
  });

  it('colours a place when there is neither a text nor a file', () => {
    const message = aMessage(1, { body: '', messageType: MessageType.ShareLocation, specialText: '<Main> Street' });
    expect(plain(new SearchText('main').colour(message).specialTextColored)).toBe('&lt;[Main]&gt; Street');
  });

  it.each([
    ['a text and its files', { attachments: files('Plan') }, 2],
    ['a deleted message', { isDeleted: true }, 0],
    ['a GIF', { giphy: '{}' }, 0],
  ])('counts in %s', (_, fields, count) => {
    expect(new SearchText('plan').countIn(aMessage(1, { body: 'plan', ...fields }))).toBe(count);
  });
});
