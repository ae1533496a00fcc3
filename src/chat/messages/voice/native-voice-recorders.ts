import { Injectable, inject } from '@angular/core';
import { NativeVoiceRecord } from './native-voice-record';
import type { VoiceRecorder } from './voice-recorder';
import { FILE_SYSTEM_PLUGIN, MEDIA_PLUGIN } from '~/native/plugins/plugin-tokens';

export class AndroidVoiceRecord extends NativeVoiceRecord {
  protected readonly fileName = 'voice_message.aac';
  protected readonly directory = this.files.dataDirectory;
}

export class IosVoiceRecord extends NativeVoiceRecord {
  protected readonly fileName = 'voice_message.m4a';
  protected readonly directory = this.files.tempDirectory;
}

@Injectable()
export class AndroidVoiceRecorder implements VoiceRecorder {
  private readonly files = inject(FILE_SYSTEM_PLUGIN);
  private readonly media = inject(MEDIA_PLUGIN);

  createRecord() {
    return new AndroidVoiceRecord(this.files, this.media);
  }
}

@Injectable()
export class IosVoiceRecorder implements VoiceRecorder {
  private readonly files = inject(FILE_SYSTEM_PLUGIN);
  private readonly media = inject(MEDIA_PLUGIN);

  createRecord() {
    return new IosVoiceRecord(this.files, this.media);
  }
}
