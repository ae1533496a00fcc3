import type { AutolinkerConfig } from 'autolinker';

export abstract class LinkOpener {
  /** Links go through `open` instead of the browser's own handling. */
  abstract readonly opensLinks: boolean;
  /** A message opens its first link as soon as the pointer enters it. */
  abstract readonly opensLinksOnHover: boolean;

  abstract open(link: string): Promise<unknown>;
  abstract autolinkOptions(options: AutolinkerConfig): AutolinkerConfig;
}
