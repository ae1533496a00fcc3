/** Serves any number of recordings, one after the other. */
export interface VoiceRecord {
  /** Resolves when the recording has begun. */
  start(): Promise<unknown>;
  stop(): Promise<File>;
  /** Ends the recording without a file. */
  cancel(): void;
}

export abstract class VoiceRecorder {
  abstract createRecord(): VoiceRecord;
}

export const nothingRecorded = () => new Error('Nothing was recorded');
export const endedEarly = () => new DOMException('The recording was ended before it began', 'AbortError');
