import { AccessFlag, PermissionSection } from '../../../src/core/enums/access';
import { NotificationType } from '../../../src/core/enums/notifications';
import type { Notification as NotificationModel } from '../../../src/core/models/notification';
import type { Wire } from '../../wire';
import { toNotification, type Notification } from '../notifications';
import { fullNameOf, type Person } from '../people';
import { can, whoCan } from '../rights';
import type { JoinRequest } from '../teams';
import { personById, type World } from '../world';

// What a person is asked to do in a team. The wall keeps it also when the same notification has been dismissed.

const section = PermissionSection.TeamSettingsUsersSection;
/** Requests come after all notifications, whose ids they would share otherwise. */
const firstRequestId = 1_000_000;

export const actionIdOf = ({ id }: JoinRequest) => firstRequestId + id;

export const whoAnswers = (world: World, { programId }: JoinRequest) =>
  whoCan(world, programId, section, AccessFlag.Edit);

export const asksToMark = ({ notificationType }: Notification) => notificationType === NotificationType.ExpireGrading;

export function actionItemsOf(world: World, person: Person) {
  const programId = person.currentProgramId;
  const isHere = (item: { programId: number | null }) => item.programId === programId;
  const requests = can(world, person, programId, section, AccessFlag.Edit) ? world.joinRequests.filter(isHere) : [];
  const toMark = world.actionItems.filter(item => isHere(item) && item.personId === person.id);
  return [
    ...requests.filter(({ isProcessing }) => !isProcessing).map(request => toActionItem(world, request)),
    ...toMark.map(item => toNotification(world, item)),
  ];
}

export function toActionItem(world: World, request: JoinRequest): Wire<NotificationModel> {
  const { programId, personId, createTime } = request;
  return toNotification(world, {
    id: actionIdOf(request),
    personId,
    programId,
    notificationType: NotificationType.JoinProgram,
    title: fullNameOf(personById(world, personId)!),
    detail: 'Would like to join the team.',
    createTime,
    routeParams: [personId],
    senderId: personId,
  });
}
