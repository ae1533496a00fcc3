import { Injectable } from '@angular/core';
import { MicrophoneMp3Recorder } from './microphone-mp3-recorder';
import type { VoiceRecord, VoiceRecorder } from '~/native/voice-recorder';

export class WebVoiceRecord implements VoiceRecord {
  private readonly recorder = new MicrophoneMp3Recorder({ bitRate: 128 });

  start() {
    return this.recorder.start();
  }

  async stop() {
    return new File(this.recorder.stop(), 'voice_record.mp3', { type: 'audio/mp3' });
  }

  cancel() {
    this.recorder.cancel();
  }
}

@Injectable()
export class WebVoiceRecorder implements VoiceRecorder {
  createRecord() {
    return new WebVoiceRecord();
  }
}
