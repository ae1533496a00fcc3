/** What an event's details say about joining its call; kept as the server sends it. */
export class VideoCallDetails {
  [field: string]: unknown;

  constructor(record?: Partial<VideoCallDetails>) {
    Object.assign(this, record);
  }
}
