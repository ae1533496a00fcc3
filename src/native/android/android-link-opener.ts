import { Injectable, inject } from '@angular/core';
import type { AutolinkerConfig } from 'autolinker';
import { LinkOpener } from '../link-opener';
import { addMissingScheme } from '../phone/add-missing-scheme';
import { APP_LAUNCHER_PLUGIN } from '../plugins/plugin-tokens';

/**
 * Opens links in other apps, such as the phone's browser. Links in texts have `data-link` instead of `href`, because a
 * tap on an `href` would replace the open page.
 */
@Injectable()
export class AndroidLinkOpener extends LinkOpener {
  readonly opensLinks = true;
  readonly opensLinksOnHover = false;

  private readonly launcher = inject(APP_LAUNCHER_PLUGIN);

  constructor() {
    super();
    document.addEventListener('click', ({ target }) => {
      const link = target instanceof Element && target.closest<HTMLElement>('a[data-link]');
      if (link) this.open(link.dataset['link']!).catch(() => undefined);
    });
  }

  async open(link: string) {
    const result = await this.launcher.openUrl({ url: addMissingScheme(link) });
    if (!result.completed) throw result;
    return result;
  }

  autolinkOptions(): AutolinkerConfig {
    return {
      replaceFn: match => {
        if (match.type !== 'url') return true;
        const link = match.getMatchedText().replaceAll('"', '&quot;');
        return `<a data-link="${link}">${match.getAnchorText()}</a>`;
      },
    };
  }
}
