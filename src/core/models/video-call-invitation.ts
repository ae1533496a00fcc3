export class VideoCallInvitation {
  conversationId!: number;
  room!: string;
  isPrivateCall!: boolean;
  teamName?: string;
  avatar?: string;

  constructor(record?: Partial<VideoCallInvitation>) {
    Object.assign(this, record);
  }
}
