import { Injectable, inject } from '@angular/core';
import { NativeVoiceRecord } from '../phone/native-voice-record';
import { FILE_SYSTEM_PLUGIN, MEDIA_PLUGIN } from '../plugins/plugin-tokens';
import type { VoiceRecorder } from '../voice-recorder';

export class AndroidVoiceRecord extends NativeVoiceRecord {
  protected readonly fileName = 'voice_message.aac';
  protected readonly directory = this.files.dataDirectory;
}

@Injectable()
export class AndroidVoiceRecorder implements VoiceRecorder {
  private readonly files = inject(FILE_SYSTEM_PLUGIN);
  private readonly media = inject(MEDIA_PLUGIN);

  createRecord() {
    return new AndroidVoiceRecord(this.files, this.media);
  }
}
