import type { OfflineActionKind } from '~/core/enums/chat';

/** Something done without a connection that the next synchronization makes up for. */
export interface OfflineAction {
  type: OfflineActionKind;
  /** JSON. */
  value: string;
}
