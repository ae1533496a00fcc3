import { Injectable, inject } from '@angular/core';
import { DeviceCalls } from '../device-calls';
import { VideoCall } from '../plugins/video-call';
import { OutgoingCallSoundPlayer } from '~/native/outgoing-call-sound-player';

@Injectable()
export class IosDeviceCalls extends DeviceCalls {
  readonly createsRoom = false;
  readonly ringsOnDevice = true;

  private readonly call = inject(VideoCall);
  private readonly sound = inject(OutgoingCallSoundPlayer);

  start(): Promise<string> {
    return Promise.reject(new Error('The iOS app has the server create the room'));
  }

  async join(conversationId: number) {
    await this.call.start({ conversationId });
  }

  async leave(conversationId: number) {
    await this.call.stop({ conversationId });
  }

  async startOutgoingSound() {
    this.sound.play();
  }

  async stopOutgoingSound() {
    this.sound.stop();
  }
}
