import { Notification } from '~/core/models/notification';

const key = 'pushNotification';

/** The one tapped push that still has to lead somewhere; the phone's start page writes it too. */
export const PendingPush = {
  exists: () => sessionStorage.getItem(key) !== null,
  keep: (push: Notification) => sessionStorage.setItem(key, JSON.stringify(push)),
  remove: () => sessionStorage.removeItem(key),

  /** An entry that can't be read is dropped: it would block every later tap. */
  read(): Notification | null {
    try {
      const push: unknown = JSON.parse(sessionStorage.getItem(key) ?? 'null');
      if (push && typeof push === 'object') return new Notification(push);
    } catch {
      // falls through to the removal
    }
    this.remove();
    return null;
  },
};

export interface PushData {
  notificationType: string;
  routeParams?: string;
  [field: string]: unknown;
}

export function pushModel(data: PushData) {
  const { RouteParameters: routeParams = null } = data.routeParams ? JSON.parse(data.routeParams) : {};
  return new Notification({ ...data, routeParams, notificationType: Number(data.notificationType) });
}
