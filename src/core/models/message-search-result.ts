export class MessageSearchResult {
  messageIndex!: number;
  uuid!: string;
  count!: number;
  isDeleted?: boolean;

  constructor(record?: Partial<MessageSearchResult>) {
    Object.assign(this, record);
  }
}
