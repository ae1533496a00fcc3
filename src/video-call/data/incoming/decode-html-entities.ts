import { HtmlEntityDecoder } from '~/chat/data/rules/html-entity-decoder';
import { HtmlTextHelper } from '~/core/helpers/html-text.helper';

/** Decodes the HTML entities in a text. Escapes it first, so that tags stay visible as text. */
export function decodeHtmlEntities(text: string | null | undefined) {
  return HtmlEntityDecoder.decodeEntities(HtmlTextHelper.escapeHtml(text ?? ''));
}
