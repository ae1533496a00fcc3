/** Bold, italics, line breaks, paragraphs and lists stay; any other markup shows as it was typed. */
export function toastMarkup(text: string) {
  const escaped = text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;');
  return escaped.replace(/&lt;(\/?(?:b|i|br|p|ul|ol|li)) ?\/?&gt;/gi, '<$1>');
}
