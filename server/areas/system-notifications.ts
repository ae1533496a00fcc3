import { NotificationType } from '../../src/core/enums/notifications';
import { isFound } from '../../src/core/helpers/name-search';
import type { SystemNotification } from '../../src/teams/org-settings/notifications/data/system-notification';
import { notify } from '../changes';
import { allowAdmin } from '../data/rights';
import { now } from '../data/time';
import { nextId } from '../data/world';
import { filled, idIn, listIn, oneOf, read, whole } from '../input';
import { found, refuse } from '../refusal';
import { pageOf, readSearch, sorted } from '../search';
import type { Area, Service } from '../service';
import type { Wire } from '../wire';

const { SystemGeneral, SystemMaintenance, SystemRelease } = NotificationType;

export const systemNotifications: Area = (api, service) => {
  const { world } = service;
  const byId = (id: number) =>
    found(
      world.systemNotifications.find(notification => notification.id === id),
      'This notification no longer exists.',
    );

  const clock = setInterval(() => deliverDue(service), 500).unref();
  api.addHook('onClose', async () => clearInterval(clock));

  api.post('/SystemNotificationList/Get', ({ person, body }): Wire<SystemNotification>[] => {
    allowAdmin(person);
    const search = readSearch(body);
    const rows = world.systemNotifications.filter(({ title }) => isFound(search.query, title));
    return pageOf(sorted(rows, search, 'sendTime'), search);
  });

  api.get('/SystemNotification/Get/:id', ({ person, params }): Wire<SystemNotification> => {
    allowAdmin(person);
    return byId(idIn(params));
  });

  api.post('/SystemNotification/Create', ({ person, body }): Wire<SystemNotification> => {
    allowAdmin(person);
    const notification = { ...readNotification(body), id: nextId(world.systemNotifications), isSent: false };
    world.systemNotifications.push(notification);
    return notification;
  });

  /** With a new moment, one that has gone out goes out again. */
  api.put('/SystemNotification/Update', ({ person, body }): Wire<SystemNotification> => {
    allowAdmin(person);
    const notification = byId(read(body, { id: whole }).id);
    const sent = readNotification(body);
    return Object.assign(notification, sent, {
      isSent: notification.isSent && sent.sendTime === notification.sendTime,
    });
  });

  api.post('/SystemNotification/Delete', ({ person, body }) => {
    allowAdmin(person);
    const ids = listIn(body, whole);
    world.systemNotifications = world.systemNotifications.filter(({ id }) => !ids.includes(id));
  });
};

function readNotification(body: unknown) {
  const { notificationType, title, message, sendTime } = read(body, {
    notificationType: oneOf<NotificationType>({ SystemGeneral, SystemMaintenance, SystemRelease }),
    title: filled,
    message: filled,
    sendTime: whole,
  });
  if (title.length > 40) refuse(400, 'A title has at most 40 characters.');
  return { notificationType, title, message, sendTime };
}

function deliverDue(service: Service) {
  const { people, systemNotifications } = service.world;
  for (const notification of systemNotifications.filter(({ isSent, sendTime }) => !isSent && sendTime <= now())) {
    const { notificationType, title, message: detail } = notification;
    notification.isSent = true;
    notify(
      service,
      people.map(({ id }) => id),
      { programId: null, notificationType, title, detail, createTime: now() },
    );
  }
}
