import type { OfflineAction } from '../offline-action';

export class LaunchSynchronization {
  static readonly type = '[Synchronization] Launch synchronization';
}

export class GetConfig {
  static readonly type = '[Synchronization] Get config';
}

export class SynchronizeOfflineActions {
  static readonly type = '[Synchronization] Synchronize offline actions';
  constructor(readonly payload: OfflineAction[]) {}
}

export class LoadInitialData {
  static readonly type = '[Synchronization] Load initial data';
}
