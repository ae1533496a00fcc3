import type { NotificationType } from '~/core/enums/notifications';
import { Notification } from '~/core/models/notification';
import type { NotificationCount } from '~/core/models/notification-count';
import { ProgramNotifications } from '~/core/models/program-notifications';

/*
 * Changes to the lists of notifications: one for each team, and one for those without a team. A list that a change
 * doesn't concern stays the same object.
 *
 * A list is a gapless start of what the server has, newest first. What the person dismissed stays in it, hidden, until
 * the server has deleted it; `count` leaves it out.
 */
type Lists = readonly ProgramNotifications[];

/** How many notifications a group of the panel shows at first. */
const firstShown = 3;

/** One more than is shown takes the place of a dismissed one. */
export const firstPage = firstShown + 1;

export function findList(all: Lists, programId: number | null) {
  return all.find(list => list.programId === programId);
}

export function changeList(
  all: Lists,
  programId: number | null,
  update: (list: ProgramNotifications) => ProgramNotifications,
): ProgramNotifications[] {
  return all.map(list => (list.programId === programId ? update(list) : list));
}

/** It counts nothing until the server has told how many there are: a first page is only a part of them. */
export function newList(programId: number | null, fetched: readonly Notification[] = []) {
  return addTo(new ProgramNotifications({ programId, notifications: [], count: 0, showCount: firstShown }), fetched);
}

export function findNewestTime(all: Lists) {
  return Math.max(0, ...all.map(({ notifications: [newest] }) => newest?.createTime ?? 0));
}

export function isVisible({ isPermanentlyDeleted }: Notification) {
  return !isPermanentlyDeleted;
}

/** Adds what the server has told beyond what is held. */
export function mergeNotifications(all: Lists, fetched: readonly Notification[]): ProgramNotifications[] {
  const programIds = new Set(fetched.map(programIdOf));
  const news = [...programIds].filter(programId => !findList(all, programId));
  return [
    ...all.map(list => (programIds.has(list.programId) ? addTo(list, fetched) : list)),
    ...news.map(programId => newList(programId, fetched)),
  ];
}

/** Adds a further page; the panel shows `step` more. */
export function appendProgramNotifications(
  all: Lists,
  fetched: readonly Notification[],
  programId: number | null,
  step: number,
): ProgramNotifications[] {
  if (!findList(all, programId)) return mergeNotifications(all, fetched);
  return changeList(all, programId, list => change(addTo(list, fetched), { showCount: list.showCount + step }));
}

/** Adds one that has only just come about. */
export function receiveNotification(all: Lists, notification: Notification): ProgramNotifications[] {
  const programId = programIdOf(notification);
  if (!findList(all, programId)) return [...all, change(newList(programId, [notification]), { count: 1 })];
  return changeList(all, programId, list => {
    const shown = change(list, { showCount: list.showCount + 1 });
    if (list.notifications.some(({ id }) => id === notification.id)) return shown;
    return change(shown, { notifications: sort([...list.notifications, notification]), count: list.count + 1 });
  });
}

/**
 * Takes a new reading of a list in place of what was held when it was asked for. What has come since stays, and what
 * has gone since doesn't return.
 */
export function renewNotifications(
  all: Lists,
  programId: number | null,
  fetched: readonly Notification[],
  heldBefore: readonly Notification[],
): ProgramNotifications[] {
  if (!findList(all, programId)) return mergeNotifications(all, fetched);
  const before = new Set(heldBefore.map(({ id }) => id));
  return changeList(all, programId, list => {
    const held = new Map(list.notifications.map(notification => [notification.id, notification]));
    const since = list.notifications.filter(({ id }) => !before.has(id));
    const stillThere = fetched.filter(({ id }) => held.has(id) || !before.has(id));
    const read = stillThere.map(item => held.get(item.id) ?? hide(item, !!list.isDismissed));
    return change(list, { notifications: sort([...new Set([...since, ...read])]) });
  });
}

export function removeNotifications(all: Lists, ids: readonly number[]): ProgramNotifications[] {
  const gone = new Set(ids);
  return all.map(list => {
    const notifications = list.notifications.filter(({ id }) => !gone.has(id));
    if (notifications.length === list.notifications.length) return list;
    const removed = list.notifications.filter(isVisible).filter(({ id }) => gone.has(id)).length;
    return change(list, {
      notifications,
      count: Math.max(0, list.count - removed),
      showCount: list.showCount - removed > firstShown ? list.showCount : firstShown,
    });
  });
}

export function removeTypes(all: Lists, programId: number | null, types: readonly NotificationType[]) {
  const removed = findList(all, programId)?.notifications.filter(item => types.includes(item.notificationType));
  return removeNotifications(all, removed?.map(({ id }) => id) ?? []);
}

export function emptyList(list: ProgramNotifications) {
  return change(list, { notifications: [], count: 0, showCount: firstShown, isDismissed: false });
}

/** Forgets what the server has deleted after it was dismissed here. */
export function forgetDismissed(list: ProgramNotifications) {
  return change(list, { notifications: list.notifications.filter(isVisible), isDismissed: false });
}

export function setNotificationHidden(all: Lists, id: number, isHidden: boolean): ProgramNotifications[] {
  const step = isHidden ? -1 : 1;
  return all.map(list => {
    const notification = list.notifications.find(item => item.id === id);
    if (!notification || !!notification.isPermanentlyDeleted === isHidden) return list;
    return change(list, {
      notifications: list.notifications.map(item => (item === notification ? hide(item, isHidden) : item)),
      count: Math.max(0, list.count + step),
      showCount: Math.max(firstShown, list.showCount + step),
    });
  });
}

export function setAllNotificationsHidden(
  all: Lists,
  isHidden: boolean,
  savedCounts?: readonly NotificationCount[],
): ProgramNotifications[] {
  const savedCountOf = (id: number | null) => savedCounts?.find(({ programId }) => programId === id)?.count ?? 0;
  return all.map(list => hideList(list, isHidden, savedCounts && savedCountOf(list.programId)));
}

export function setProgramNotificationsHidden(
  all: Lists,
  programId: number | null,
  isHidden: boolean,
  savedCount?: number,
): ProgramNotifications[] {
  return changeList(all, programId, list => hideList(list, isHidden, savedCount || undefined));
}

/** Takes the server's counts; a team that it doesn't name is no longer the person's. */
export function applyCounts(all: Lists, counts: readonly NotificationCount[]): ProgramNotifications[] {
  const countOf = new Map(counts.map(({ programId, count }) => [programId, count]));
  return [
    ...all.filter(({ programId }) => countOf.has(programId)).map(list => recount(list, countOf.get(list.programId)!)),
    ...counts
      .filter(({ programId }) => !findList(all, programId))
      .map(({ programId, count }) => change(newList(programId), { count })),
  ];
}

/** Goes back to the first page; what is hidden deeper keeps its place. */
export function showFirst(list: ProgramNotifications) {
  const { notifications } = list;
  const next = list.notifications.filter(isVisible)[firstShown];
  const lastHidden = notifications.findLastIndex(({ isPermanentlyDeleted }) => isPermanentlyDeleted);
  const end = next ? Math.max(notifications.indexOf(next), lastHidden) + 1 : notifications.length;
  if (end === notifications.length && list.showCount === firstShown) return list;
  return change(list, { notifications: notifications.slice(0, end), showCount: firstShown });
}

function programIdOf({ programId }: Notification) {
  return programId ?? null;
}

function change(list: ProgramNotifications, changes: Partial<ProgramNotifications>) {
  return new ProgramNotifications({ ...list, ...changes });
}

function addTo(list: ProgramNotifications, fetched: readonly Notification[]) {
  const ids = new Set(list.notifications.map(({ id }) => id));
  const added = fetched.filter(item => programIdOf(item) === list.programId && !ids.has(item.id) && ids.add(item.id));
  if (!added.length) return list;
  const notifications = sort([...list.notifications, ...added.map(item => hide(item, !!list.isDismissed))]);
  return change(list, { notifications });
}

/** Newest first; of the same time, those that were there first. */
function sort(notifications: Notification[]) {
  return notifications.sort((one, other) => (other.createTime || 0) - (one.createTime || 0));
}

function hide(notification: Notification, isHidden: boolean) {
  if (!!notification.isPermanentlyDeleted === isHidden) return notification;
  return new Notification({ ...notification, isPermanentlyDeleted: isHidden });
}

function hideList(list: ProgramNotifications, isHidden: boolean, count = isHidden ? 0 : list.count) {
  const notifications = list.notifications.map(item => hide(item, isHidden));
  return change(list, { notifications, count, isDismissed: isHidden });
}

/** The server still counts what is only hidden. */
function recount(list: ProgramNotifications, serverCount: number) {
  const visible = list.notifications.filter(isVisible).length;
  const hidden = list.notifications.length - visible;
  const count = list.isDismissed ? visible : Math.max(0, serverCount - hidden);
  return count === list.count ? list : change(list, { count });
}
