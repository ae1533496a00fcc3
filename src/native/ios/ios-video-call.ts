import { Injectable, inject } from '@angular/core';
import { BRIDGE_PLUGIN } from '../plugins/plugin-tokens';
import { type CallOptions, VideoCall } from '../plugins/video-call';

@Injectable()
export class IosVideoCall extends VideoCall {
  private readonly plugin = inject(BRIDGE_PLUGIN);

  override start({ conversationId }: CallOptions) {
    return this.plugin.joinCall({ conversationId });
  }

  override stop({ conversationId }: CallOptions) {
    return this.plugin.leaveCall({ conversationId });
  }
}
