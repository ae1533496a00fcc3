export abstract class VoiceRecordingSupport {
  /** Whether the device can record voice messages. */
  abstract supported(): boolean;
}
