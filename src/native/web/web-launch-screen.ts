import { Injectable } from '@angular/core';
import { LaunchScreen } from '../launch-screen';

@Injectable()
export class WebLaunchScreen extends LaunchScreen {
  async hide() {}
}
