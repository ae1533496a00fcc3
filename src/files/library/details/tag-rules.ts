import { HtmlTextHelper } from '~/core/helpers/html-text.helper';
import { isFound } from '~/core/helpers/name-search';
import type { NamedEntity } from '~/core/models/named-entity';

/** The library's tags that the entry lacks and whose names hold the text. */
export function suggestTags(known: readonly NamedEntity[], carried: readonly { id: number }[], text: string) {
  return known.filter(({ id, name }) => !carried.some(tag => tag.id === id) && isFound(text, name));
}

export function findTag(known: readonly NamedEntity[], name: string) {
  return known.find(tag => tag.name.toLowerCase() === name.toLowerCase());
}

/** Nothing for a blank text, or for a tag that exists: that is chosen among the suggestions. */
export function newTagName(known: readonly NamedEntity[], text: string) {
  const name = text.trim();
  return HtmlTextHelper.replaceSpaces(name).trim() && !findTag(known, name) ? name : null;
}
