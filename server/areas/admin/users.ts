import { AccessFlag, PermissionSection as Section } from '../../../src/core/enums/access';
import { removeMember } from '../../changes';
import { originOf } from '../../data/mails';
import type { Person } from '../../data/people';
import { toTeamPerson } from '../../data/person-records';
import { allowAdmin, can, teamFor } from '../../data/rights';
import { now } from '../../data/time';
import { membershipOf, personById, teamById } from '../../data/world';
import { sendPdf, sendSpreadsheet } from '../../documents';
import { idIn, listIn, optional, read, whole } from '../../input';
import { allow, found, refuse } from '../../refusal';
import type { Area } from '../../service';
import { mayManage } from '../people/access';
import { invite } from './enrolment';
import { findUsers, usersTable } from './user-lists';

const { Edit, Create, Delete } = AccessFlag;
const section = Section.TeamSettingsUsersSection;

export const users: Area = (api, service) => {
  const { world, hub } = service;

  const teamNamedIn = (filter: unknown) => read(filter, { programId: optional(whole) }).programId;

  const listedTeam = (person: Person, filter: unknown) => {
    const team = found(teamById(world, teamNamedIn(filter) || person.currentProgramId), 'No team is open.');
    allow(can(world, person, team.id, section));
    return team;
  };

  const peopleIn = (programId: number, ids: unknown) =>
    listIn(ids, whole)
      .filter(id => membershipOf(world, id, programId))
      .map(id => personById(world, id)!);

  /** The page searches the list itself. */
  api.post('/AdminkelPersonList', ({ person, body }) =>
    findUsers(world, listedTeam(person, body), { ...read(body, {}), query: null }),
  );

  api.post('/AdminkelPerson/Print', ({ person, body }, reply) =>
    sendPdf(reply, usersTable(world, listedTeam(person, body), body)),
  );

  api.post('/export/users', ({ person, body }, reply) => {
    const team = teamNamedIn(body) ? listedTeam(person, body) : null;
    if (!team) allowAdmin(person);
    return sendSpreadsheet(reply, usersTable(world, team, body));
  });

  api.post('/AdminkelPersonProgram/CheckForOwner/:id', ({ person, params, body }) => {
    allow(mayManage(world, person, Section.PersonInfoModule));
    return listIn(body, whole).includes(found(teamById(world, idIn(params)), 'This team no longer exists.').ownerId);
  });

  api.post('/AdminkelPersonList/Delete', ({ person, body }) => {
    const team = teamFor(world, person, section, Delete);
    const people = peopleIn(team.id, body);
    if (people.some(({ id }) => id === team.ownerId)) refuse(400, 'The team’s owner can’t be deleted.');
    for (const member of people) removeMember(service, member, team.id);
  });

  for (const call of ['SendInvites', 'SendInvitesByPersonIds']) {
    api.post(`/AdminkelPersonProgram/${call}`, request => {
      const { person, body } = request;
      const right = can(world, person, person.currentProgramId, section, Create) ? Create : Edit;
      const team = teamFor(world, person, section, right);
      const invited = peopleIn(team.id, body).filter(member => invite(world, team, member, originOf(request)));
      hub.send([person.id], 'SentInvitesToPersons', invited.length);
      return invited.map(member => toTeamPerson(member, membershipOf(world, member.id, team.id)!));
    });
  }

  api.get('/AdminkelPerson/AgreeWithCoppa/:id', ({ person, params }) => {
    allow(idIn(params) === person.id, 'Everybody agrees for themselves.');
    person.coppaAgreementTime = now();
  });
};
