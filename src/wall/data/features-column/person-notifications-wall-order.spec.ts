import { PersonNotificationsWallOrder } from './person-notifications-wall-order';
import { NotificationType } from '~/core/enums/notifications';
import { Notification } from '~/core/models/notification';

const { Calendar, Chat, ContentMentionRemoved, ExpireGrading, JoinProgram, Quiz } = NotificationType;

it('action items are sorted by their priority, then by their end time', () => {
  const rows: [title: string, kind: NotificationType, createTime: number, extraInfo?: string][] = [
    ['no end', Chat, 1],
    ['broken end', Chat, 2, '{"endTime"'],
    ['ends late', Quiz, 3, '{"endTime":90}'],
    ['ends soon', Calendar, 4, '{"endTime":50}'],
    ['b, same time', Chat, 5],
    [' A, same time', Quiz, 5],
    ['tag', ContentMentionRemoved, 6],
    ['Laws NEEDS TO BE GRADED', Quiz, 8],
    ['marking', ExpireGrading, 7],
    ['younger request', JoinProgram, 10],
    ['older request', JoinProgram, 9],
  ];
  const notifications = rows.map(
    ([title, notificationType, createTime, extraInfo]) =>
      new Notification({ title, notificationType, createTime, extraInfo }),
  );
  expect(PersonNotificationsWallOrder.sortActionItems(notifications).map(({ title }) => title)).toEqual([
    'older request',
    'younger request',
    'marking',
    'Laws NEEDS TO BE GRADED',
    'tag',
    'ends soon',
    'ends late',
    'no end',
    'broken end',
    ' A, same time',
    'b, same time',
  ]);
});
