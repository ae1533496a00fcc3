import { HtmlEntityDecoder } from '~/chat/data/rules/html-entity-decoder';
import { HtmlTextHelper } from '~/core/helpers/html-text.helper';

/** Decodes HTML entities in a text, but keeps markup as visible text. */
export function decodeHtmlEntities(text: string | null | undefined) {
  return HtmlEntityDecoder.decodeEntities(HtmlTextHelper.escapeHtml(text ?? ''));
}
