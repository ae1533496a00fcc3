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
  /** The other one in a private call; filled in by the client too. */
  personId?: number;

  constructor(record?: Partial<VideoCallInvitation>) {
    Object.assign(this, record);
  }
}
