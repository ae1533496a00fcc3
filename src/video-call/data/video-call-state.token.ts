import { StateToken } from '@ngxs/store';
import type { VideoCallStateModel } from './video-call-state.model';

export const VIDEO_CALL_STATE = new StateToken<VideoCallStateModel>('videoCallState');
