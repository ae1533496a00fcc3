import type { FastifyRequest } from 'fastify';
import { PersonProgramStatus } from '../../../src/core/enums/people';
import type { ProgramInfo } from '../../../src/core/models/program-info';
import { addMember, deletePerson, signOut } from '../../changes';
import { originOf, sendResetLink } from '../../data/mails';
import type { Member } from '../../data/members';
import { fullNameOf, type Person } from '../../data/people';
import { labelOf, statusOf, toPersonDetails, toPersonInfo, toTeamPerson } from '../../data/person-records';
import { allowAdmin } from '../../data/rights';
import { membershipOf, membershipsOf, personById, teamById } from '../../data/world';
import { sendPdf } from '../../documents';
import { flag, idIn, list, listIn, optional, read, text, whole } from '../../input';
import { found, refuse } from '../../refusal';
import { pageOf, readSearch } from '../../search';
import type { Area } from '../../service';
import type { Wire } from '../../wire';
import { invite } from '../admin/enrolment';
import { findUsers, usersTable } from '../admin/user-lists';
import { existingPerson } from './access';
import { changePerson, readPerson } from './details';

export const organisationUsers: Area = (outer, service) =>
  outer.register(async api => {
    const { world } = service;
    api.addHook('preHandler', async ({ person }) => allowAdmin(person));

    const personAt = ({ params }: FastifyRequest) => existingPerson(world, idIn(params));
    const personIn = ({ body }: FastifyRequest) => existingPerson(world, read(body, { id: whole }).id);
    const holdsOwner = (ids: number[]) => world.teams.some(({ ownerId }) => ids.includes(ownerId));
    const teamOf = (id: number) => found(teamById(world, id), 'This team no longer exists.');

    const toPersonProgram = (person: Person, member: Member) => {
      const { name, logo } = teamOf(member.programId);
      return { ...toTeamPerson(person, member), programName: name, programLogo: logo };
    };

    const setLocked = (person: Person, isLocked: boolean) => {
      person.isLocked = isLocked;
      if (isLocked) return signOut(service, person);
      for (const { status, roleId } of membershipsOf(world, person.id)) {
        if (status === PersonProgramStatus.Locked)
          addMember(
            service,
            person,
            world.roles.find(({ id }) => id === roleId)!,
          );
      }
    };

    api.post('/PersonList', ({ body }) => pageOf(findUsers(world, null, body), readSearch(body)));

    api.put('/PersonList', ({ body }) => {
      const { status, ids } = read(body, { status: text, ids: list(whole) });
      if (status !== 'Delete') refuse(400, 'The field "status" is missing or wrong.');
      if (holdsOwner(ids)) refuse(400, 'A team’s owner can’t be deleted.');
      for (const person of ids.map(id => existingPerson(world, id))) deletePerson(service, person);
    });

    api.get('/Person/:id', request => toPersonDetails(personAt(request)));

    api.get('/Person/GetPersonInfo/:id', request => toPersonInfo(personAt(request)));

    api.put('/Person', request => {
      const person = personIn(request);
      const { newPassword, confirmPassword, locked, hasVideoAccess } = read(request.body, {
        newPassword: optional(text),
        confirmPassword: optional(text),
        locked: optional(flag),
        hasVideoAccess: optional(flag),
      });
      if (newPassword && newPassword !== confirmPassword) refuse(400, 'The passwords don’t match.');
      if (locked && person === request.person) refuse(400, 'You can’t lock your own login.');
      changePerson(service, person, readPerson(request.body));
      if (newPassword)
        Object.assign(person, { password: newPassword, hasAccount: person.hasAccount || !!person.email });
      person.hasVideoAccess = hasVideoAccess ?? person.hasVideoAccess;
      if (flag(locked) && locked !== person.isLocked) setLocked(person, locked);
    });

    api.post('/Person/ResetPassword', request => {
      const person = personIn(request);
      if (!person.hasAccount) refuse(400, 'This person has no account.');
      sendResetLink(world, person, originOf(request));
    });

    api.post('/AdminPerson/CheckForOwner', ({ body }) => holdsOwner(listIn(body, whole)));

    api.get('/AdminPerson/GetTeams/:id', request => {
      const person = personAt(request);
      return membershipsOf(world, person.id).map(member => toPersonProgram(person, member));
    });

    api.put('/AdminPerson/SendInvite', request => {
      const { personId, programId } = read(request.body, { personId: whole, programId: whole });
      const person = existingPerson(world, personId);
      const member = found(membershipOf(world, personId, programId), 'This person is not in the team.');
      if (!invite(world, teamOf(programId), person, originOf(request))) refuse(400, 'This person can’t be invited.');
      return toPersonProgram(person, member);
    });

    api.post('/AdminPerson/Print', ({ body }, reply) => sendPdf(reply, usersTable(world, null, body)));

    api.get('/AdminPerson/DownloadById/:id', (request, reply) => {
      const person = personAt(request);
      const { dateOfBirth, addressLine1, addressLine2, city, stateProvidence, zipCode, country } = person.details;
      const address = [addressLine1, addressLine2, city, stateProvidence, zipCode, country].filter(Boolean);
      const teams = membershipsOf(world, person.id).map(member => [
        teamOf(member.programId).name,
        labelOf(statusOf(person, member)),
      ]);
      const rows = [
        ['Email', person.email],
        ['Mobile', person.phoneNumber],
        ['Date of birth', dateOfBirth],
        ['Address', address.join(', ')],
      ];
      return sendPdf(reply, { title: fullNameOf(person), rows: [...rows, ...teams] });
    });

    api.get('/ProgramInfo/:id', ({ params }): Wire<ProgramInfo> => {
      const { id, name, logo, ownerId } = teamOf(idIn(params));
      const { firstName, lastName, email, photo } = personById(world, ownerId)!;
      return { id, name, logo, ownerId, members: [{ id: ownerId, firstName, lastName, email, photo }] };
    });
  });
