import { parseHtml } from '~/core/helpers/parse-html';

/** Addresses within the client, as texts hold them, and what a text consists of. */
export class EditorUrlHelper {
  /** The link to a route, such as "/zel/dashboard". */
  static relativeUrl(route: string) {
    return `${location.pathname}${location.hash && '#'}${route}`;
  }

  static absoluteUrl() {
    return `${location.protocol}//${location.host}`;
  }

  static parseContentByClassName(text: string, className: string) {
    return [...parseHtml(text).getElementsByClassName(className)];
  }

  static parseContentByTagName<Tag extends keyof HTMLElementTagNameMap>(text: string, tagName: Tag) {
    return [...parseHtml(text).getElementsByTagName(tagName)];
  }
}
