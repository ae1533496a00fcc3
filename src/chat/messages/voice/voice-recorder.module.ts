import { NgModule } from '@angular/core';
import { WebVoiceRecorder } from './web-voice-recorder';
import { PlatformServiceSets } from '~/native/platform-service-sets';
import { VoiceRecorder } from '~/native/voice-recorder';

@NgModule({ providers: [{ provide: VoiceRecorder, useClass: PlatformServiceSets.voiceRecorder ?? WebVoiceRecorder }] })
export class VoiceRecorderModule {}
