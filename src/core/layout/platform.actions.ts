import type { DeviceSize } from '~/core/enums/layout';

export class SetDeviceSize {
  static readonly type = '[Platform] Set device size';
  constructor(readonly payload: DeviceSize) {}
}

export class DevicePaused {
  static readonly type = '[Platform] Device paused';
}

export class DeviceResumed {
  static readonly type = '[Platform] Device resumed';
}

export class SetWindowBlured {
  static readonly type = '[Platform] Set window blured';
}

export class SetWindowFocused {
  static readonly type = '[Platform] Set window focused';
}

export class UpdateApplication {
  static readonly type = '[Platform] Update application';
}

export class NetworkConnected {
  static readonly type = '[Platform] Network connected';
}

export class NetworkDisconnected {
  static readonly type = '[Platform] Network disconnected';
}

export class AllowVoiceRecording {
  static readonly type = '[Platform] Allow voice recording';
}

export class DisallowVoiceRecording {
  static readonly type = '[Platform] Disallow voice recording';
}
