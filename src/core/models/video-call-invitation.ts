export class VideoCallInvitation {
  conversationId!: number;
  room!: string;
  teamId?: number;
  /** The participants' names, joined by ", ". */
  title?: string;
  isPrivateCall!: boolean;
  /** Filled in by the client. */
  teamName?: string | null;
  avatar?: string;

  constructor(record?: Partial<VideoCallInvitation>) {
    Object.assign(this, record);
  }
}
