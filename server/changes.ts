import { randomUUID } from 'node:crypto';
import { ConversationType } from '../src/core/enums/chat';
import { PersonProgramStatus } from '../src/core/enums/people';
import { announce, dismiss, followGroups } from './areas/chat/changes';
import { calendarById, createOwnCalendar, ownCalendarIdOf } from './data/calendar/calendars';
import { createMember } from './data/members';
import { toNotification, type NotificationDraft } from './data/notifications';
import { toContact, type Person } from './data/people';
import { staffAt } from './data/rights';
import { addRole, type Role } from './data/roles';
import { createTeam, toFeatures, toProgram, type Features, type JoinRequest, type Team } from './data/teams';
import type { Template } from './data/templates';
import { now } from './data/time';
import { actionIdOf, asksToMark, whoAnswers } from './data/wall/action-items';
import {
  activeGroupsOf,
  contactIdsOf,
  groupsOf,
  memberIdsOf,
  membershipOf,
  membershipsOf,
  nextId,
  personById,
  teamById,
  viewersOf,
} from './data/world';
import type { Service } from './service';

// Changes that several people notice, each with the events that tell them.

export function openTeam({ sessions, hub }: Service, person: Person, programId: number | null) {
  person.currentProgramId = programId;
  sessions.setTeam(person.id, programId);
  hub.send([person.id], 'SetProgram');
}

export function addMember(service: Service, person: Person, role: Role) {
  const { world, hub } = service;
  const { programId } = role;
  const place = { roleId: role.id, status: PersonProgramStatus.Active };
  const waiting = membershipOf(world, person.id, programId);
  if (waiting) Object.assign(waiting, place);
  else world.members.push(createMember({ programId, personId: person.id, ...place }));
  if (!calendarById(world, ownCalendarIdOf(person.id, programId))) {
    world.calendars.push(createOwnCalendar(person.id, programId));
  }
  endJoinRequests(
    service,
    world.joinRequests.filter(request => request.personId === person.id && request.programId === programId),
  );
  person.updateTime = now();

  const others = memberIdsOf(world, programId).filter(id => id !== person.id);
  hub.send([person.id], 'JoinProgramApproved', programId);
  hub.send(others, 'AddOrUpdateContacts', [toContact(world, person)]);
  announceGroups(service, programId);
  followGroups(service, person.id);
}

export function removeMember(service: Service, person: Person, programId: number) {
  const { world, hub } = service;
  world.members = world.members.filter(member => member.personId !== person.id || member.programId !== programId);
  for (const group of world.customGroups.filter(group => group.programId === programId)) {
    group.personIds = group.personIds.filter(id => id !== person.id);
  }
  for (const conversation of world.conversations) {
    const { type, personIds } = conversation;
    if (conversation.programId !== programId || type === ConversationType.Private) continue;
    if (!personIds.includes(person.id)) continue;
    dismiss(service, conversation, [person.id]);
    announce(service, conversation);
  }
  person.updateTime = now();

  const others = memberIdsOf(world, programId);
  hub.send([person.id, ...others], 'AddOrUpdateContacts', [toContact(world, person)]);
  announceGroups(service, programId);
  if (person.currentProgramId === programId) openTeam(service, person, null);
}

export function changeRole(service: Service, person: Person, role: Role) {
  const { world, hub } = service;
  const member = membershipOf(world, person.id, role.programId);
  if (member) member.roleId = role.id;
  person.updateTime = now();
  hub.send([person.id], 'SetProgram');
  announceGroups(service, role.programId);
  followGroups(service, person.id);
}

export function announceGroups({ world, hub }: Service, programId: number) {
  hub.send(viewersOf(world, programId), 'UpdateGroups', groupsOf(world, programId));
  hub.send(memberIdsOf(world, programId), 'UpdateChatGroups', activeGroupsOf(world, programId));
}

export function dropGroup({ world, hub }: Service, programId: number, groupId: number) {
  for (const conversation of world.conversations) {
    conversation.groupIds = conversation.groupIds.filter(id => id !== groupId);
  }
  hub.send(viewersOf(world, programId), 'RemoveGroups', [groupId]);
  hub.send(memberIdsOf(world, programId), 'RemoveChatGroups', [groupId]);
}

/** Name, photo or address have changed. */
export function announcePerson({ world, hub }: Service, person: Person) {
  person.updateTime = now();
  hub.send(contactIdsOf(world, person.id), 'AddOrUpdateContacts', [toContact(world, person)]);
}

/** Nobody can sign in as the person any more, and name and address are free again. */
export function deletePerson(service: Service, person: Person) {
  const { world } = service;
  person.userName = person.email = person.password = randomUUID();
  person.isPermanentlyDeleted = true;
  person.currentProgramId = null;
  endJoinRequests(
    service,
    world.joinRequests.filter(({ personId }) => personId === person.id),
  );
  world.relations = world.relations.filter(({ ownerId, contactId }) => ![ownerId, contactId].includes(person.id));
  for (const { programId } of membershipsOf(world, person.id)) removeMember(service, person, programId);
  signOut(service, person);
}

export function signOut({ sessions, hub }: Service, person: Person) {
  sessions.close(({ personId }) => personId === person.id);
  hub.signOut(({ personId }) => personId === person.id);
}

/** A team with the features and roles of its template, and its owner in the first role. */
export function addTeam(
  { world, hub }: Service,
  template: Template,
  details: Partial<Team> & Pick<Team, 'name' | 'ownerId'>,
) {
  const team = createTeam({ logo: null, ...details, id: nextId(world.teams), templateId: template.id });
  Object.assign(team.features, template.features);
  const drafts = world.templateRoles.filter(({ templateId }) => templateId === template.id);
  const roles = drafts.map(draft => addRole(world, team.id, draft));
  for (const role of roles) role.needsApproval = role.name !== 'Parent';
  world.teams.push(team);
  world.members.push(createMember({ programId: team.id, personId: team.ownerId, roleId: roles[0]?.id ?? 0 }));
  hub.send([team.ownerId], 'AddOrUpdateProgram', toProgram(team));
  return team;
}

/** Name, logo or owner have changed. */
export function announceTeam({ world, hub }: Service, team: Team) {
  team.updateTime = now();
  hub.send(memberIdsOf(world, team.id), 'AddOrUpdateProgram', toProgram(team));
}

export function changeFeatures({ world, hub }: Service, team: Team, changes: Partial<Features>) {
  Object.assign(team.features, changes);
  team.updateTime = now();
  for (const id of memberIdsOf(world, team.id)) {
    hub.send([id], 'AddOrUpdateProgram', toProgram(team));
    hub.send([id], 'UpdateProgramFeatures', toFeatures(world, id, team));
  }
}

export function deleteTeam(service: Service, team: Team) {
  const { world, hub, sessions } = service;
  const memberIds = memberIdsOf(world, team.id);
  for (const conversation of world.conversations.filter(({ programId }) => programId === team.id)) {
    dismiss(service, conversation, conversation.personIds);
  }
  world.teams = world.teams.filter(({ id }) => id !== team.id);
  world.members = world.members.filter(({ programId }) => programId !== team.id);
  world.roles = world.roles.filter(({ programId }) => programId !== team.id);
  world.customGroups = world.customGroups.filter(({ programId }) => programId !== team.id);
  world.joinRequests = world.joinRequests.filter(({ programId }) => programId !== team.id);
  for (const person of world.people.filter(({ currentProgramId }) => currentProgramId === team.id)) {
    person.currentProgramId = null;
    sessions.setTeam(person.id, null);
  }
  hub.send(memberIds, 'DeleteProgram');
}

export function endJoinRequests({ world, hub }: Service, requests: JoinRequest[]) {
  world.joinRequests = world.joinRequests.filter(request => !requests.includes(request));
  for (const request of requests) {
    hub.send(whoAnswers(world, request), 'DeleteWallNotifications', [actionIdOf(request)]);
  }
}

/** Answers a request to join. After a yes the member is set up for a moment, as a real server would. */
export function answerJoinRequest(service: Service, request: JoinRequest, isApproved: boolean) {
  const { world, hub } = service;
  if (!isApproved) {
    endJoinRequests(service, [request]);
    return hub.send([request.personId], 'joinProgramDenied');
  }
  request.isProcessing = true;
  hub.send(whoAnswers(world, request), 'DeleteWallNotifications', [actionIdOf(request)]);
  hub.send([request.personId], 'PersonJoinProgramStarted', toProgram(teamById(world, request.programId)!));
  setTimeout(() => finishJoining(service, request), 2000).unref();
}

function finishJoining(service: Service, request: JoinRequest) {
  const { world, hub } = service;
  if (!world.joinRequests.includes(request)) return;
  const role = world.roles.find(({ id }) => id === request.roleProgramId)!;
  addMember(service, personById(world, request.personId)!, role);
  hub.send(staffAt(world, request.programId), 'PersonJoinProgramFinished', request.personId);
}

/** Whoever has switched notifications of the kind off for the team gets none. */
export function notify({ world, hub }: Service, personIds: number[], draft: NotificationDraft) {
  const { programId, notificationType } = draft;
  const isUnwanted = (personId: number) =>
    world.notificationSettings.some(
      setting =>
        setting.personId === personId &&
        setting.programId === programId &&
        setting.notificationType === notificationType &&
        setting.isNotificationInactive,
    );
  for (const personId of personIds.filter(id => !isUnwanted(id))) {
    const notification = { ...draft, id: nextId(world.notifications), personId };
    world.notifications.push(notification);
    hub.send([personId], 'AddNotifications', toNotification(world, notification));
    if (!asksToMark(notification)) continue;
    world.actionItems.push(notification);
    hub.send([personId], 'AddWallNotifications', [toNotification(world, notification)]);
  }
}
