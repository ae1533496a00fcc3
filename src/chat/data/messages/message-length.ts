/** The counted length of what somebody is writing. */
export class MessageLength {
  conversationId!: number;
  /** The message that is being edited; null for a new one. */
  messageId: number | null;
  onlySpaces = false;
  length = 0;

  constructor(record?: Partial<MessageLength>) {
    Object.assign(this, record);
    this.messageId = record?.messageId ?? null;
  }
}
