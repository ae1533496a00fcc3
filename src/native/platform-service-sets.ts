import { provideHttpClient, withInterceptors } from '@angular/common/http';
import type { Provider, Type } from '@angular/core';
import type { VoiceRecorder } from './voice-recorder';
import { webServices } from './web/web-services';
import { earlyReplyInterceptor } from '~/core/api/early-reply.interceptor';
import { orphanedPageInterceptor } from '~/core/session/orphaned-page.interceptor';

/**
 * What differs between the platforms; here, the web's. A build for phones puts a file of its own in this one's place
 * (angular.json, "fileReplacements"), and so holds nothing of the others.
 */
export const PlatformServiceSets = {
  services: webServices,
  /** What the phone's own side offers, as injectables. */
  pluginRoles: [] as Provider[],
  /** The web's comes with the chat. */
  voiceRecorder: undefined as Type<VoiceRecorder> | undefined,
  http: [provideHttpClient(withInterceptors([orphanedPageInterceptor, earlyReplyInterceptor]))],
};
