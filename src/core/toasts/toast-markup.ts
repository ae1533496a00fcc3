import { HtmlTextHelper } from '~/core/helpers/html-text.helper';

/** Bold, italics, line breaks, paragraphs and lists stay; any other markup shows as it was typed. */
export function toastMarkup(text: string) {
  return HtmlTextHelper.escapeText(text).replace(/&lt;(\/?(?:b|i|br|p|ul|ol|li)) ?\/?&gt;/gi, '<$1>');
}
