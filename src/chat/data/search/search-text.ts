import { copyMessage } from '../rules/copy-message';
import { MessageHelper } from '../rules/message.helper';
import { HtmlTextHelper } from '~/core/helpers/html-text.helper';
import { Attachment } from '~/core/models/attachment';
import type { ChatMessage } from '~/core/models/chat-message';

const tag = String.raw`</?[a-z](?:"[^"]*"|'[^']*'|[^'">])*>`;
const entity = String.raw`&#?\w+;`;
const writtenAs: Record<string, string> = {
  '<': '&lt;',
  '>': '&gt;',
  '&': `(?:&amp;|(?!${entity})&)`,
};

/** Finds a text in messages, in any letter case, and never inside a tag or an entity. */
export class SearchText {
  /** Passes over the markup; its one group is a hit. */
  private readonly pattern: RegExp;

  constructor(text: string) {
    const hit = MessageHelper.escapeSpecificSymbols(text).replace(/[<>&]/g, sign => writtenAs[sign]);
    this.pattern = new RegExp(`${tag}|(${hit})|${entity}`, 'gi');
  }

  countIn(message: ChatMessage) {
    if (MessageHelper.isDeleted(message) || message.giphy) return 0;
    const { body, isLocation, specialText, attachments } = message;
    const titles = attachments?.map(({ title }) => asHtml(title)) ?? [];
    return [body ?? '', isLocation ? asHtml(specialText) : '', ...titles]
      .flatMap(html => [...html.matchAll(this.pattern)])
      .filter(([, hit]) => hit).length;
  }

  /** Marks the hits yellow, and green the one with the given number. A message without any stays the same. */
  colour(message: ChatMessage, current?: number) {
    const { body, attachments, isLocation, specialText } = message;
    let count = 0;
    const mark = (html: string) =>
      html.replace(this.pattern, (found, hit?: string) =>
        hit ? `<span class="${++count === current ? 'green' : 'yellow'} black">${hit}</span>` : found,
      );

    const coloured: Partial<ChatMessage> = {};
    if (body) coloured.bodyColored = mark(body);
    else if (attachments?.length) {
      coloured.attachments = attachments.map(
        file => new Attachment({ ...file, titleColored: mark(asHtml(file.title)) }),
      );
    } else if (isLocation) coloured.specialTextColored = mark(asHtml(specialText));
    return count ? copyMessage(message, coloured) : message;
  }
}

function asHtml(text?: string | null) {
  return HtmlTextHelper.escapeText(text ?? '');
}
