import { Injectable } from '@angular/core';
import type { AutolinkerConfig } from 'autolinker';
import { LinkOpener } from '../link-opener';
import { openLink } from '~/core/sanitiser/open-link';

@Injectable()
export class WebLinkOpener extends LinkOpener {
  readonly opensLinks = false;
  readonly opensLinksOnHover = false;

  async open(link: string) {
    openLink(link, '_system');
  }

  autolinkOptions(options: AutolinkerConfig) {
    return options;
  }
}
