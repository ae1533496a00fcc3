import { createSelector } from '@ngxs/store';
import { ChatLayoutState } from './chat-layout.state';

export class ChatLayoutSelectors {
  static readonly isExternal = createSelector([ChatLayoutState.isExternal], isExternal => isExternal);
}
