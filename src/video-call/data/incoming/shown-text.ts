import { HtmlEntityDecoder } from '~/chat/data/rules/html-entity-decoder';
import { HtmlTextHelper } from '~/core/helpers/html-text.helper';

/** Entities become their signs; markup stays as it was typed. */
export function shownText(text: string | null | undefined) {
  return HtmlEntityDecoder.decodeEntities(HtmlTextHelper.escapeHtml(text ?? ''));
}
