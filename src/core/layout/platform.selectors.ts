import { createSelector } from '@ngxs/store';
import { PlatformState } from './platform.state';

export class PlatformSelectors {
  static readonly isMobile = createSelector([PlatformState.isMobile], isMobile => isMobile);
  static readonly devicePaused = createSelector([PlatformState.devicePaused], isPaused => isPaused);
  static readonly windowFocused = createSelector([PlatformState.windowFocused], isFocused => isFocused);
  static readonly updateApplication = createSelector([PlatformState.updateApplication], isDemanded => isDemanded);
  static readonly isAllowedVoiceRecording = createSelector(
    [PlatformState.allowedVoiceRecording],
    isAllowed => isAllowed,
  );
}
