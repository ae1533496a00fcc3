import type { SystemNotification } from './system-notification';
import type { SearchRequest } from '~/core/models/search-request';

/** Another new one is about to be written. */
export class BeginSystemNotification {
  static readonly type = '[System Notifications] begin system notification';
}

export class CreateSystemNotification {
  static readonly type = '[System Notifications] create system notifications';
  constructor(readonly systemNotification: SystemNotification) {}
}

export class UpdateSystemNotification {
  static readonly type = '[System Notifications] update system notifications';
  constructor(
    readonly systemNotification: SystemNotification,
    /** As it was before it was edited. */
    readonly loaded: SystemNotification,
  ) {}
}

/** The list is then loaded again with `search`; the action doesn't wait for that. */
export class DeleteSystemNotifications {
  static readonly type = '[System Notifications] delete system notifications';
  constructor(
    readonly ids: number[],
    readonly search: SearchRequest,
  ) {}
}

/** Somebody else may have changed it since the list was loaded. */
export class GetSystemNotification {
  static readonly type = '[System Notifications] get system notification';
  constructor(readonly id: number) {}
}

export class GetSystemNotificationList {
  static readonly type = '[System Notifications] get system notifications list';
  constructor(readonly model: SearchRequest) {}
}
