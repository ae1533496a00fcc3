export abstract class VoiceRecordingSupport {
  abstract supported(): boolean;
}
