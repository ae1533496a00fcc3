import { parseJson } from '~/core/helpers/parse-json';
import { Notification } from '~/core/models/notification';
import type { OpenedPush } from '~/native/push-opens';

const key = 'pushNotification';

/**
 * Stores the push notification that the user has tapped, until its page is opened. If the tap has started the phone
 * app, `start.js` has stored the notification under the same key.
 */
export const PendingPush = {
  exists: () => sessionStorage.getItem(key) !== null,
  keep: (push: Notification) => sessionStorage.setItem(key, JSON.stringify(push)),
  remove: () => sessionStorage.removeItem(key),

  /**
   * Returns the stored notification, or null if there is none. Removes a stored text that isn't a valid notification.
   */
  read(): Notification | null {
    const push = parseJson<Partial<Notification>>(sessionStorage.getItem(key));
    if (push && typeof push === 'object') return new Notification(push);
    this.remove();
    return null;
  },
};

export function parsePushNotification(data: OpenedPush['notification']['data']) {
  const route = parseJson<{ RouteParameters: number[] }>(data.routeParams || null);
  return new Notification({
    ...data,
    routeParams: route?.RouteParameters ?? null,
    notificationType: Number(data.notificationType),
  } as Partial<Notification>);
}
