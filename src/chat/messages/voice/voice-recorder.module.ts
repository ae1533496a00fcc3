import { NgModule, type Type } from '@angular/core';
import { AndroidVoiceRecorder, IosVoiceRecorder } from './native-voice-recorders';
import { VoiceRecorder } from './voice-recorder';
import { WebVoiceRecorder } from './web-voice-recorder';
import { PlatformKind } from '~/core/enums/layout';
import { effectivePlatform } from '~/native/effective-platform';

const ofPhones: Partial<Record<PlatformKind, Type<VoiceRecorder>>> = {
  [PlatformKind.android]: AndroidVoiceRecorder,
  [PlatformKind.iOS]: IosVoiceRecorder,
};

@NgModule({ providers: [{ provide: VoiceRecorder, useClass: ofPhones[effectivePlatform] ?? WebVoiceRecorder }] })
export class VoiceRecorderModule {}
