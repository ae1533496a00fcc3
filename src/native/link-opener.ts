import type { AutolinkerConfig } from 'autolinker';

export abstract class LinkOpener {
  /** Whether the method `open` opens links, instead of the browser. */
  abstract readonly opensLinks: boolean;
  /** Whether moving the pointer over a message opens the first link of this message. */
  abstract readonly opensLinksOnHover: boolean;

  /** Opens a link in a new window or in another app, so that the current page stays open. */
  abstract open(link: string): Promise<unknown>;
  /** Returns the options with which Autolinker converts URLs in texts to links on this platform. */
  abstract autolinkOptions(options: AutolinkerConfig): AutolinkerConfig;
}
