import { Injectable, inject } from '@angular/core';
import { AppStorePage } from '../app-store-page';
import { APP_LAUNCHER_PLUGIN } from '../plugins/plugin-tokens';
import { BuildConfiguration } from '~/core/build/build-configuration';

@Injectable()
export class IosAppStorePage extends AppStorePage {
  private readonly launcher = inject(APP_LAUNCHER_PLUGIN);

  async open() {
    const { completed } = await this.launcher.openUrl({ url: BuildConfiguration.settings.iosStorePage });
    if (!completed) throw new Error('The store page did not open');
  }
}
