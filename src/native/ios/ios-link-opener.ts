import { Injectable, inject } from '@angular/core';
import type { AutolinkerConfig } from 'autolinker';
import { LinkOpener } from '../link-opener';
import { addMissingScheme } from '../phone/add-missing-scheme';
import { IN_APP_BROWSER_PLUGIN } from '../plugins/plugin-tokens';

@Injectable()
export class IosLinkOpener extends LinkOpener {
  readonly opensLinks = true;
  readonly opensLinksOnHover = true;

  private readonly browser = inject(IN_APP_BROWSER_PLUGIN);

  async open(link: string) {
    this.browser.open(addMissingScheme(link), '_system', 'location=yes');
  }

  autolinkOptions(options: AutolinkerConfig) {
    return options;
  }
}
