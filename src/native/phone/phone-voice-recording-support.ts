import { Injectable } from '@angular/core';
import { VoiceRecordingSupport } from '../voice-recording-support';

@Injectable()
export class PhoneVoiceRecordingSupport extends VoiceRecordingSupport {
  supported() {
    return true;
  }
}
