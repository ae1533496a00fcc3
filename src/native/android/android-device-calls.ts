import { Injectable, inject } from '@angular/core';
import { DeviceCalls } from '../device-calls';
import { VideoCall } from '../plugins/video-call';

@Injectable()
export class AndroidDeviceCalls extends DeviceCalls {
  readonly createsRoom = true;
  readonly ringsOnDevice = true;

  private readonly call = inject(VideoCall);

  start(conversationId: number) {
    return this.call.start({ conversationId }) as Promise<string>;
  }

  async join() {}

  async leave(conversationId: number) {
    await this.call.stop({ conversationId });
  }

  async startOutgoingSound() {
    await this.call.startOutgoingSound();
  }

  async stopOutgoingSound() {
    await this.call.stopOutgoingSound();
  }
}
