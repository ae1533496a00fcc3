export class NotificationCount {
  programId!: number | null;
  count!: number;

  constructor(record?: Partial<NotificationCount>) {
    Object.assign(this, record);
  }
}
