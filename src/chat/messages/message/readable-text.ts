import { HtmlTextHelper } from '~/core/helpers/html-text.helper';

/** A message's body as its reader sees it. */
export function readableText(body = '') {
  return HtmlTextHelper.extractText(body.replace(/<\/?br\b[^>]*>/gi, '\n')).replaceAll('\u00a0', ' ');
}
