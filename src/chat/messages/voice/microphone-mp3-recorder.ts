import type { Mp3EncodingBuffer, Mp3Settings } from './mp3-encoding-buffer';
import { endedEarly, nothingRecorded } from '~/native/voice-recorder';

interface Settings extends Pick<Mp3Settings, 'bitRate'> {
  /** Milliseconds at the beginning that are left out, and with them the button's click. */
  startRecordingAt: number;
}

interface Recording {
  /** Aborted at its end: whatever it holds by then is let go. */
  life: AbortController;
  /** Absent until it has begun. */
  buffer?: Mp3EncodingBuffer;
}

/** Encodes the microphone's sound as it comes. */
export class MicrophoneMp3Recorder {
  private readonly settings: Settings;
  private recording?: Recording;

  constructor(settings?: Partial<Settings>) {
    this.settings = { bitRate: 128, startRecordingAt: 300, ...settings };
  }

  async start() {
    this.cancel();
    if (!navigator.mediaDevices) throw new Error('Incompatible browser');
    const recording: Recording = (this.recording = { life: new AbortController() });
    const { signal } = recording.life;
    try {
      const context = new AudioContext();
      atEnd(signal, () => context.close().catch(() => {}));
      const [stream, buffer] = await Promise.all([openMicrophone(signal), this.openBuffer(context.sampleRate)]);
      if (signal.aborted) throw endedEarly();
      this.listen(context, stream, buffer, signal);
      recording.buffer = buffer;
      return stream;
    } catch (failure) {
      recording.life.abort();
      throw failure;
    }
  }

  /** Answers with the recording's bytes. */
  stop() {
    const buffer = this.recording?.buffer;
    this.cancel();
    if (!buffer) throw nothingRecorded();
    return buffer.finish();
  }

  cancel() {
    this.recording?.life.abort();
    this.recording = undefined;
  }

  private async openBuffer(sampleRate: number) {
    const { Mp3EncodingBuffer } = await import('./mp3-encoding-buffer');
    return Mp3EncodingBuffer.open({ sampleRate, bitRate: this.settings.bitRate });
  }

  private listen(context: AudioContext, stream: MediaStream, buffer: Mp3EncodingBuffer, signal: AbortSignal) {
    const microphone = context.createMediaStreamSource(stream);
    const processor = context.createScriptProcessor(0, 1, 1);
    const timer = setTimeout(() => {
      processor.onaudioprocess = ({ inputBuffer }) => buffer.encode(inputBuffer.getChannelData(0));
    }, this.settings.startRecordingAt);
    microphone.connect(processor).connect(context.destination);
    atEnd(signal, () => {
      clearTimeout(timer);
      processor.onaudioprocess = null;
      microphone.disconnect();
      processor.disconnect();
    });
  }
}

/** A yes that comes after the end switches the microphone off again at once. */
async function openMicrophone(signal: AbortSignal) {
  const stream = await navigator.mediaDevices.getUserMedia({ audio: true, video: false });
  atEnd(signal, () => stream.getAudioTracks().forEach(track => track.stop()));
  return stream;
}

function atEnd(signal: AbortSignal, release: () => void) {
  if (signal.aborted) release();
  else signal.addEventListener('abort', release);
}
