import type { Notification } from './notification';

export class ProgramNotifications {
  programId!: number | null;
  notifications!: Notification[];
  count!: number;
  /** How many of them the panel shows at most. */
  showCount!: number;
  /** Dismissed as a whole, with all that the server has beyond what is held here. */
  isDismissed?: boolean;

  constructor(record?: Partial<ProgramNotifications>) {
    Object.assign(this, record);
  }
}
