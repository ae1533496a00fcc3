/** What a person needs to enter a meeting. */
export class VideoCallData {
  /** The meeting server's host, without scheme or path. */
  url!: string;
  room!: string;
  /** For the meeting alone: never shown, logged or stored. */
  jwt!: string;
  title!: string;
  /** May record. */
  isModerator!: boolean;

  constructor(record?: Partial<VideoCallData>) {
    Object.assign(this, record);
  }
}
