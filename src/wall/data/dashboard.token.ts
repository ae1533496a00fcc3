import { StateToken } from '@ngxs/store';
import type { DashboardPostItem } from './dashboard-post-item';
import type { AttachedFile } from '~/core/models/attached-file';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';
import type { Notification } from '~/core/models/notification';
import type { LoadStatus } from '~/core/store/load-status';
import type { RowPlace } from '~/shared/row-window/drawn-rows';

// The wall's slices; the frame and the synchronization ask for posts before these exist.

/** A post as it is being written. It belongs to its team, and is never posted into another. */
export interface UnsavedPost {
  teamId: number;
  /** 0 for a new one. */
  postId: number;
  /** As it will be stored. */
  comment: string;
  /** Only once it has been chosen. */
  isDisableComments?: boolean;
  /** The stored text from which the writing began. */
  former?: string;
  /** The texts that have left for the server since: it may hold one of them though it hasn't answered. */
  sent?: string[];
  /** It outlived its page, but the files of its pictures didn't. */
  hasLostPictures?: boolean;
  /** The server has yet to answer. */
  isOnItsWay?: boolean;
}

export interface DashboardStateModel {
  /** The team has posts, though a search may have found none. */
  isLoadedTeamWithComments: boolean;
  loadedTeamId: number | null;
  /** Of the first page; nothing before it was asked for. */
  status: LoadStatus | null;
  nextPage: LoadStatus;
  /** The list holds all posts since this time, in seconds; 0 when there are no older ones. */
  loadedFrom: number;
  /** The post whose comments are open on a phone. */
  selectedPost: DashboardPostItem | null;
  /** 0 is a new post. */
  editedPostIds: number[];
  unsavedPosts: UnsavedPost[];
  posts: DashboardPostItem[];
  /** The post that has a page of its own. */
  singlePost: DashboardPostItem | null;
  singleStatus: LoadStatus;
  currentSearch: string;
  /** Where somebody was reading when they left the list; nothing at its top. */
  readingPlace: RowPlace | null;
  isLoaded: boolean;
  /** Posts have left the list since its last page came. */
  wereRemoved: boolean;
  /** Pictures that wait for their post to be saved, or for their turn. */
  files: AttachedFile[];
  sendingFilesUuids: string[];
}

export interface DashboardLayoutStateModel {
  dashboardEditorToolbarVisible: boolean;
  canSave: boolean;
}

export interface PersonNotificationsWallStateModel {
  notifications: Notification[];
  /** The load has been started, and nothing that the hub would have told was missed since. */
  initialLoaded: boolean;
  status: LoadStatus;
}

export type UpcomingEventsList = 'innerEvents' | 'googleEvents' | 'outlookEvents';

export interface UpcomingEventsWallStateModel extends Record<UpcomingEventsList, CalendarEventItem[]> {
  initialLoaded: boolean;
  statuses: Record<UpcomingEventsList, LoadStatus>;
}

export const DASHBOARD_STATE = new StateToken<DashboardStateModel>('dashboardState');
export const DASHBOARD_LAYOUT_STATE = new StateToken<DashboardLayoutStateModel>('dashboardLayoutState');
export const PERSON_NOTIFICATIONS_WALL_STATE = new StateToken<PersonNotificationsWallStateModel>(
  'personNotificationsWall',
);
export const UPCOMING_EVENTS_WALL_STATE = new StateToken<UpcomingEventsWallStateModel>('upcomingEventsWall');
