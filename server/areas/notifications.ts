import { NotificationType } from '../../src/core/enums/notifications';
import type { NotificationCount } from '../../src/core/models/notification-count';
import type { NotificationSetting } from '../../src/core/models/notification-setting';
import type { NotificationSilentData } from '../../src/core/models/notification-silent-data';
import { notificationsOf, toNotification, type Notification } from '../data/notifications';
import { nextId, teamsOf } from '../data/world';
import { flag, idIn, list, oneOf, optional, read, record, whole } from '../input';
import { refuse } from '../refusal';
import type { Area } from '../service';
import type { Wire } from '../wire';

const pageSize = 20;
const firstPage = 4;

const lookUps: Record<string, NotificationType> = {
  CalendarNotification: NotificationType.Calendar,
  KeyEventsNotification: NotificationType.KeyEvents,
  PositionsBoardNotification: NotificationType.PositionsBoard,
  QuizNotification: NotificationType.Quiz,
  LibraryNotification: NotificationType.Library,
};

export const notifications: Area = (api, { world, hub }) => {
  const listOf = (personId: number, programId: number | null) =>
    notificationsOf(world, personId).filter(notification => notification.programId === programId);

  const toRecords = (notifications: Notification[]) => notifications.map(item => toNotification(world, item));

  const toCount = (personId: number, programId: number | null): Wire<NotificationCount> => ({
    programId,
    count: listOf(personId, programId).length,
  });

  const remove = (personId: number, matches: (notification: Notification) => boolean) => {
    const gone = notificationsOf(world, personId).filter(matches);
    world.notifications = world.notifications.filter(notification => !gone.includes(notification));
    return gone;
  };

  const removeAndTell = (personId: number, matches: (notification: Notification) => boolean) => {
    const gone = remove(personId, matches);
    if (gone.length)
      hub.send(
        [personId],
        'DeleteNotificationsByIds',
        gone.map(({ id }) => id),
      );
    return gone;
  };

  api.post('/Notification/Get', ({ person, body }) => {
    const fields = { programId: optional(whole), limit: optional(whole), skip: optional(whole) };
    const { programId, limit, skip } = read(body, fields);
    const start = skip ?? 0;
    return toRecords(listOf(person.id, programId ?? null).slice(start, start + (limit ?? pageSize)));
  });

  api.get('/Notification/GetCount', ({ person }) =>
    [null, ...teamsOf(world, person.id).map(team => team.id)].map(programId => toCount(person.id, programId)),
  );

  api.post('/Notification/GetCountByPrograms', ({ person, body }) =>
    read(body, { ids: list(whole) }).ids.map(programId => toCount(person.id, programId)),
  );

  api.get('/Notification/Sync/:time', ({ person, params }) => {
    const time = idIn(params, 'time');
    return toRecords(notificationsOf(world, person.id).filter(({ createTime }) => createTime > time));
  });

  api.delete('/Notification/DeleteNotification/:id', ({ person, params }) => {
    removeAndTell(person.id, ({ id }) => id === idIn(params));
  });

  api.delete('/Notification/DeleteAndLoadNextNotification/:id', ({ person, params }) => {
    const [gone] = removeAndTell(person.id, ({ id }) => id === idIn(params));
    const next = gone && listOf(person.id, gone.programId).slice(0, firstPage);
    if (next?.length) hub.send([person.id], 'LazyLoadNotifications', toRecords(next));
  });

  api.post('/Notification/DeleteNotificationByIds', ({ person, body }) => {
    const { ids } = read(body, { ids: list(whole) });
    removeAndTell(person.id, ({ id }) => ids.includes(id));
  });

  api.post('/Notification/DeletePersonNotificationsByRouteParams', ({ person, body }) => {
    const { type, routeParams } = read(body, { type: oneOf(NotificationType), routeParams: list(whole) });
    removeAndTell(person.id, item => item.notificationType === type && isAbout(item, routeParams));
  });

  api.get('/Notification/DeleteAllNotifications', ({ person }) => {
    remove(person.id, () => true);
    hub.send([person.id], 'DeleteAllNotifications');
  });

  api.delete('/Notification/DeleteNotificationsByProgramId/:id', ({ person, params }) => {
    const programId = (params as { id: string }).id === 'null' ? null : idIn(params);
    remove(person.id, notification => notification.programId === programId);
    hub.send([person.id], 'DeleteNotificationsByProgramId', programId);
  });

  api.put('/Notification/DismissUpdateNotification', () => {});

  api.put('/Notification/SaveNotificationSettings', ({ person, body }) => {
    if (!list(record)(body)) return refuse(400, 'A list of settings is needed.');
    const fields = { programId: whole, notificationType: oneOf(NotificationType), isNotificationInactive: flag };
    const saved = body.map(item => {
      const { programId, notificationType, isNotificationInactive } = read(item, fields);
      const held = world.notificationSettings.find(
        setting =>
          setting.personId === person.id &&
          setting.programId === programId &&
          setting.notificationType === notificationType,
      );
      if (held) return Object.assign(held, { isNotificationInactive });
      const id = nextId(world.notificationSettings);
      const setting = { id, personId: person.id, programId, notificationType, isNotificationInactive };
      world.notificationSettings.push(setting);
      return setting;
    });
    hub.send([person.id], 'UpdateNotificationSettings', saved);
  });

  api.get('/PersonNotificationSettings/GetList', ({ person }): Wire<NotificationSetting>[] =>
    world.notificationSettings.filter(({ personId }) => personId === person.id),
  );

  api.get('/PersonNotificationSilent/Get', ({ person: { silentUntilTime } }) => silentUntilTime && { silentUntilTime });

  api.post('/PersonNotificationSilent/Save', ({ person, body }): Wire<NotificationSilentData> => {
    const { silentUntilTime } = read(body, { silentUntilTime: whole });
    person.silentUntilTime = silentUntilTime;
    hub.send([person.id], 'UpdateNotificationSilentData', { silentUntilTime });
    return { silentUntilTime };
  });

  for (const [controller, type] of Object.entries(lookUps)) {
    api.post(`/${controller}/GetByRouteParams`, ({ person, body }) => {
      const { routeParams } = read(body, { routeParams: list(whole) });
      const found = notificationsOf(world, person.id).filter(
        item => item.notificationType === type && isAbout(item, routeParams),
      );
      return toRecords(found);
    });
  }
};

const isAbout = ({ routeParams }: Notification, itemIds: number[]) =>
  !!routeParams?.length && itemIds.includes(routeParams[0]);
