import { Injectable, inject } from '@angular/core';
import { NativeVoiceRecord } from '../phone/native-voice-record';
import { FILE_SYSTEM_PLUGIN, MEDIA_PLUGIN } from '../plugins/plugin-tokens';
import type { VoiceRecorder } from '../voice-recorder';

export class IosVoiceRecord extends NativeVoiceRecord {
  protected readonly fileName = 'voice_message.m4a';
  protected readonly directory = this.files.tempDirectory;
}

@Injectable()
export class IosVoiceRecorder implements VoiceRecorder {
  private readonly files = inject(FILE_SYSTEM_PLUGIN);
  private readonly media = inject(MEDIA_PLUGIN);

  createRecord() {
    return new IosVoiceRecord(this.files, this.media);
  }
}
