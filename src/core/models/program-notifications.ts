import type { Notification } from './notification';

export class ProgramNotifications {
  programId!: number | null;
  notifications!: Notification[];
  count!: number;
  showCount!: number;

  constructor(record?: Partial<ProgramNotifications>) {
    Object.assign(this, record);
  }
}
