export class IpcHubActionHandle {
  static readonly type = '[Ipc] Hub Action Handle';
  constructor(
    readonly type: string,
    readonly args: unknown,
  ) {}
}
