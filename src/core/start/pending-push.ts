import { parseJson } from '~/core/helpers/parse-json';
import { Notification } from '~/core/models/notification';
import type { OpenedPush } from '~/native/push-opens';

const key = 'pushNotification';

/** The one tapped push that still has to lead somewhere; the phone's start page writes it too. */
export const PendingPush = {
  exists: () => sessionStorage.getItem(key) !== null,
  keep: (push: Notification) => sessionStorage.setItem(key, JSON.stringify(push)),
  remove: () => sessionStorage.removeItem(key),

  /** An entry that can't be read is dropped: it would block every later tap. */
  read(): Notification | null {
    const push = parseJson<Partial<Notification>>(sessionStorage.getItem(key));
    if (push && typeof push === 'object') return new Notification(push);
    this.remove();
    return null;
  },
};

export function pushModel(data: OpenedPush['notification']['data']) {
  const route = parseJson<{ RouteParameters: number[] }>(data.routeParams || null);
  return new Notification({
    ...data,
    routeParams: route?.RouteParameters ?? null,
    notificationType: Number(data.notificationType),
  } as Partial<Notification>);
}
