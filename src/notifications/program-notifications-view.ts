import type { NotificationListRow } from './notification-list-row';
import { NotificationHelper } from './notification.helper';
import { ProgramNotifications } from '~/core/models/program-notifications';

/** A team's group in the panel, or the one that belongs to no team. */
export class ProgramNotificationsView extends ProgramNotifications {
  groupNotifications!: NotificationListRow[];
  /** How many more the server has. */
  remainingCount!: number;
  /** How many of them come next. */
  remainingCountLoad!: number;
  showEmptyMessage!: boolean;
  programName?: string | null;
  /** The group can't be dismissed. */
  disabled!: boolean;

  constructor(record?: Partial<ProgramNotificationsView>) {
    super(record);
  }
}

const pageSize = 20;

interface Shown {
  name?: string | null;
  isDisconnected: boolean;
  view: ProgramNotificationsView;
}

const shown = new WeakMap<ProgramNotifications, Shown>();

/** As long as nothing of a group changes, neither does its view, whatever happens in the others. */
export function getTeamNotificationsExtModel(
  entry: ProgramNotifications | undefined,
  name: string | null | undefined,
  isDisconnected: boolean,
): ProgramNotificationsView {
  if (!entry) return buildView(new ProgramNotifications({ notifications: [], count: 0 }), name, isDisconnected);
  const held = shown.get(entry);
  if (held?.name === name && held?.isDisconnected === isDisconnected) return held.view;
  const view = buildView(entry, name, isDisconnected);
  shown.set(entry, { name, isDisconnected, view });
  return view;
}

function buildView(entry: ProgramNotifications, programName: string | null | undefined, isDisconnected: boolean) {
  const notifications = entry.notifications
    .filter(({ isPermanentlyDeleted }) => !isPermanentlyDeleted)
    .slice(0, entry.showCount);
  const remainingCount = entry.count - notifications.length;
  return new ProgramNotificationsView({
    ...entry,
    notifications,
    programName,
    groupNotifications: NotificationHelper.groupNotifications(notifications),
    remainingCount,
    remainingCountLoad: Math.min(remainingCount, pageSize),
    showEmptyMessage: !notifications.length && remainingCount <= 0,
    disabled: isDisconnected || !notifications.length,
  });
}
