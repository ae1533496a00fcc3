/** Who opens a meeting's room and who rings: the phone or the server. */
export abstract class DeviceCalls {
  /** A new call starts on the device, which opens the room; otherwise the server does and the device joins. */
  abstract readonly createsRoom: boolean;
  /** The device rings by itself, so the client shows no notice of an incoming call. */
  abstract readonly ringsOnDevice: boolean;

  /** Answers with the room's name. */
  abstract start(conversationId: number): Promise<string>;
  abstract join(conversationId: number): Promise<void>;
  abstract leave(conversationId: number): Promise<void>;
  abstract startOutgoingSound(): Promise<void>;
  abstract stopOutgoingSound(): Promise<void>;
}
