import { Injectable, inject } from '@angular/core';
import { LaunchScreen } from '../launch-screen';
import { SPLASH_SCREEN_PLUGIN } from '../plugins/plugin-tokens';

@Injectable()
export class PhoneLaunchScreen extends LaunchScreen {
  private readonly plugin = inject(SPLASH_SCREEN_PLUGIN);

  async hide() {
    await this.plugin.hide();
  }
}
