import { Injectable, inject } from '@angular/core';
import { DeviceCalls } from '../device-calls';
import { OutgoingCallSoundPlayer } from '~/native/outgoing-call-sound-player';

@Injectable()
export class WebDeviceCalls extends DeviceCalls {
  readonly createsRoom = false;
  readonly ringsOnDevice = false;

  private readonly sound = inject(OutgoingCallSoundPlayer);

  start(): Promise<string> {
    return Promise.reject(new Error('The web app has the server create the room'));
  }

  async join() {}

  async leave() {}

  async startOutgoingSound() {
    this.sound.play();
  }

  async stopOutgoingSound() {
    this.sound.stop();
  }
}
