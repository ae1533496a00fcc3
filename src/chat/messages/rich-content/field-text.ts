import { RichContentMenuType } from './rich-content-menu-type';
import { HtmlTextHelper } from '~/core/helpers/html-text.helper';
import { foldName } from '~/core/helpers/name-search';
import type { Contact } from '~/core/models/contact';

export const noBreakSpace = '\u00a0';

export const menuTriggers = { [RichContentMenuType.Callout]: '@', [RichContentMenuType.Command]: '/' };

const mentionAttributes = ['data-id', 'class', 'contenteditable'];

/** Browsers leave a line break in a field that has been emptied. */
export function withoutLoneBreak(html: string | null | undefined) {
  return !html || html.trim() === '<br>' ? '' : html;
}

/** Add-ons of the browser mark mentions as their own, and then nobody would know them any more. */
export function readField(field: HTMLElement) {
  const copy = field.cloneNode(true) as HTMLElement;
  for (const mention of copy.querySelectorAll('.callout')) {
    const added = mention.getAttributeNames().filter(name => !mentionAttributes.includes(name));
    added.forEach(name => mention.removeAttribute(name));
    mention.className = 'callout';
  }
  return withoutLoneBreak(copy.innerHTML);
}

/** Pasted text keeps its lines, and nothing in it is markup. */
export function pastedHtml(text: string) {
  return text
    .trim()
    .split(/\r?\n/)
    .map(line => HtmlTextHelper.escapeText(line.replace(/\s+/g, ' ')))
    .join('<br>');
}

/** The menu that a character opens when it is typed after `before`; `whole` is the field's text with it. */
export function menuOpenedBy(character: string, before: string, whole: string) {
  const isAlone = whole === character;
  if (character === '/' && isAlone) return RichContentMenuType.Command;
  if (character === '@' && (isAlone || /\s$/.test(before))) return RichContentMenuType.Callout;
  return null;
}

export function membersStartingWith<Member extends Pick<Contact, 'firstName' | 'lastName'>>(
  members: readonly Member[],
  filter: string,
) {
  const start = foldName(filter);
  return members.filter(({ firstName, lastName }) =>
    [firstName, lastName].some(name => foldName(name).startsWith(start)),
  );
}
