import { Injectable, inject } from '@angular/core';
import { AppStorePage } from '../app-store-page';
import { APP_LAUNCHER_PLUGIN, APP_PLUGIN } from '../plugins/plugin-tokens';
import { BuildConfiguration } from '~/core/build/build-configuration';

@Injectable()
export class AndroidAppStorePage extends AppStorePage {
  private readonly app = inject(APP_PLUGIN);
  private readonly launcher = inject(APP_LAUNCHER_PLUGIN);

  /** Opens the app's page in the app store, and then closes the app, so that the store can update it. */
  async open() {
    const { androidStoreLink, androidStorePage } = BuildConfiguration.settings;
    const { id } = await this.app.getInfo();
    const isOpened =
      (await this.tryToOpenUrl(androidStoreLink + id)) || (await this.tryToOpenUrl(androidStorePage + id));
    if (!isOpened) throw new Error('The store page did not open');
    await this.app.exitApp();
  }

  private async tryToOpenUrl(url: string) {
    return this.launcher.openUrl({ url }).then(
      ({ completed }) => completed,
      () => false,
    );
  }
}
