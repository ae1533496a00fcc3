import type { StateContext } from '@ngxs/store';
import type { SharedViewModel } from '~/core/models/shared-view-model';

export interface ChatStateModel {
  /** The conversation that is being created, until the hub announces it by its `realmId`. */
  newChat: SharedViewModel | null;
  /** As the server counts them, over all conversations. */
  unreadCount: number;
}

export type ChatContext = StateContext<ChatStateModel>;
