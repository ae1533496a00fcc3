import type { Store } from '@ngxs/store';
import { type Subscription, timer } from 'rxjs';
import { isMeetingOrigin, meetingOrigin } from './meeting-origin';
import type { MeetingApi } from './meeting-script';
import { VideoCallStateSelectors } from '../data/video-call-state.selectors';
import * as VideoCallActions from '../data/video-call.actions';

export const recordingTexts = { start: 'startRecordVideoCall', stop: 'stopRecordVideoCall' };

const everybody = '';
/** Milliseconds until somebody who has just come can hear text messages. */
const arrivalTime = 1000;
/** Milliseconds after which a recorder that has not confirmed its stop is taken to have stopped. */
const stopPatience = 5000;

/** This client's recording: works the recorder in the meeting's frame, and tells the others of it. */
export class MeetingRecorder {
  /** Runs from a stop until the frame has handed over that recording's end. */
  private stopping?: Subscription;
  private isStartHeld = false;
  private isEnded = false;

  constructor(
    private readonly api: MeetingApi,
    private readonly host: string,
    private readonly store: Store,
  ) {}

  /** Chunks don't say which recording they belong to, so a new one waits for the end of the last. */
  start() {
    if (!this.store.selectSnapshot(VideoCallStateSelectors.canStartRecording)) return;
    this.isStartHeld = !!this.stopping;
    if (this.isStartHeld) return;
    this.store.dispatch(new VideoCallActions.StartRecordVideoCall());
    this.post({ type: 'recorder_start', data: { external_save: true } });
  }

  stop() {
    if (!this.isActive) return;
    this.store.dispatch(new VideoCallActions.StopRecordVideoCall());
    this.stopping = timer(stopPatience).subscribe(() => this.confirmStop());
    this.post({ type: 'recorder_stop' });
    this.api.executeCommand('sendEndpointTextMessage', everybody, recordingTexts.stop);
  }

  tellNewcomer(participantId: string) {
    if (this.isActive) setTimeout(() => this.announce(participantId), arrivalTime);
  }

  hear({ origin, data: message }: MessageEvent<{ type?: string; data?: Blob } | null>) {
    if (!message || !isMeetingOrigin(origin, this.host)) return;
    switch (message.type) {
      case 'recorder_ready':
        this.store.dispatch(new VideoCallActions.SetRecorderVideoCallIsReady());
        break;
      case 'recorder_start':
        this.announce(everybody);
        break;
      case 'recorder_data':
        this.store.dispatch(new VideoCallActions.VideoCallRecordingDataAvailable(message.data));
        break;
      case 'recorder_error':
        this.stop();
        break;
      case 'recorder_stop':
        this.finish();
    }
  }

  /** Nothing more comes of the last recording. */
  finish() {
    this.stop();
    this.confirmStop();
  }

  end() {
    this.isEnded = true;
    this.stopping?.unsubscribe();
  }

  private get isActive() {
    return !this.isEnded && this.store.selectSnapshot(VideoCallStateSelectors.isRecordActive);
  }

  private confirmStop() {
    const { isStartHeld } = this;
    this.stopping?.unsubscribe();
    this.stopping = undefined;
    this.isStartHeld = false;
    if (isStartHeld) this.start();
  }

  private announce(participantId: string) {
    if (this.isActive) this.api.executeCommand('sendEndpointTextMessage', participantId, recordingTexts.start);
  }

  private post(message: object) {
    this.api.getIFrame().contentWindow?.postMessage(message, meetingOrigin(this.host));
  }
}
