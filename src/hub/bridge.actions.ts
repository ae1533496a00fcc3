export class BridgeStart {
  static readonly type = '[Bridge] Start';
}
