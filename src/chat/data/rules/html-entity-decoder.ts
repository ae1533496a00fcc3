import { HtmlTextHelper } from '~/core/helpers/html-text.helper';

export class HtmlEntityDecoder {
  /** The text that a browser would show; nothing of the markup loads or runs. */
  static decodeEntities(html: string | null | undefined) {
    return HtmlTextHelper.extractText(html);
  }
}
