import { randomUUID } from 'node:crypto';
import { PersonProgramStatus as Status } from '../../../src/core/enums/people';
import { announceGroups } from '../../changes';
import { sendMail } from '../../data/mails';
import { createMember } from '../../data/members';
import { createPerson, type Person } from '../../data/people';
import type { Role } from '../../data/roles';
import type { Team } from '../../data/teams';
import { membershipOf, nextId, type World } from '../../data/world';
import type { Service } from '../../service';
import { changePerson, type SentPerson } from '../people/details';

// The steps by which staff bring somebody in: a record, a place in the team, an invitation.

/** The record of somebody who has not registered. */
export function enterPerson(service: Service, sent: SentPerson) {
  const { firstName, lastName } = sent;
  const blank = { userName: '', email: '', phoneNumber: '', hasAccount: false };
  const person = createPerson({ id: nextId(service.world.people), firstName, lastName, ...blank });
  changePerson(service, person, sent);
  service.world.people.push(person);
  return person;
}

export function enrol(service: Service, { id: roleId, programId }: Role, people: Person[]) {
  for (const { id: personId, email } of people) {
    const status = email ? Status.InviteNotSent : Status.OnRecordOnly;
    service.world.members.push(createMember({ programId, personId, roleId, status }));
  }
  announceGroups(service, programId);
}

/** Answers whether an invitation went out. A second one carries the same link. */
export function invite(world: World, team: Team, person: Person, origin: string) {
  const member = membershipOf(world, person.id, team.id);
  if (!member || !person.email || person.isLocked || member.status === Status.Active) return false;
  member.status = Status.InvitePending;
  let invitation = world.invitations.find(({ personId, programId }) => personId === person.id && programId === team.id);
  if (!invitation) {
    invitation = { guid: randomUUID(), personId: person.id, programId: team.id };
    world.invitations.push(invitation);
  }
  const link = `${origin}/#/${person.hasAccount ? 'invitation/confirm' : 'registration'}/${invitation.guid}`;
  sendMail(world, { to: person.email, subject: `Join ${team.name}`, link });
  return true;
}
