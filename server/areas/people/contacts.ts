import type { FastifyRequest } from 'fastify';
import { AccessFlag, PermissionSection as Section } from '../../../src/core/enums/access';
import { RelationType } from '../../../src/core/enums/people';
import { originOf } from '../../data/mails';
import { personByEmail, type Person } from '../../data/people';
import { addRelation, toRelation, type Relation } from '../../data/relations';
import { teamFor } from '../../data/rights';
import { membershipOf, rolesOf } from '../../data/world';
import { filled, flag, idIn, optional, read, text, whole } from '../../input';
import { allow, found, refuse } from '../../refusal';
import type { Area } from '../../service';
import { enrol, enterPerson, invite } from '../admin/enrolment';
import { existingPerson, isInOpenTeam, mayManage } from './access';
import { changePerson } from './details';

const { View, Edit, Create, Delete } = AccessFlag;
const note = optional(text);
const relationType = (value: unknown): value is RelationType => text(value) && Object.hasOwn(RelationType, value);
const contactFields = { firstName: note, middleName: note, lastName: note, email: note, phoneNumber: note };

export const contacts: Area = (api, service) => {
  const { world } = service;

  const may = (asker: Person, ownerId: number, right: AccessFlag) =>
    asker.id === ownerId ||
    asker.isAdmin ||
    (isInOpenTeam(world, asker, ownerId) && mayManage(world, asker, Section.PersonInfoContactsSection, right));

  const relationFor = (asker: Person, id: number, right: AccessFlag) => {
    const relation = found(
      world.relations.find(relation => relation.id === id),
      'This contact no longer exists.',
    );
    allow(may(asker, relation.ownerId, right));
    return relation;
  };
  const sentRelation = ({ person, body }: FastifyRequest, right: AccessFlag) =>
    relationFor(person, read(body, { id: whole }).id, right);

  const listOf = (ownerId: number) => world.relations.filter(relation => relation.ownerId === ownerId);

  const allowContact = (ownerId: number, personId: number) => {
    if (personId === ownerId) refuse(400, 'Nobody can be their own contact.');
    if (listOf(ownerId).some(({ contactId }) => contactId === personId))
      refuse(400, 'This person is a contact already.');
  };

  const setGuardian = (relation: Relation, isGuardian: boolean) => {
    if (isGuardian) for (const other of listOf(relation.ownerId)) other.isGuardian = false;
    relation.isGuardian = isGuardian;
  };

  const answer = (asker: Person, relation: Relation) => toRelation(world, asker.currentProgramId, relation);

  /** Where the team takes the new contact in, `role` says as what. */
  const create = ({ person: asker, body }: FastifyRequest) => {
    const sent = read(body, { relationId: whole, relationship: relationType, ...contactFields });
    const { personId, role: roleId } = body as { personId?: unknown; role?: unknown };
    allow(may(asker, sent.relationId, Create));
    const known =
      whole(personId) && personId ? existingPerson(world, personId) : personByEmail(world, sent.email ?? '');
    if (known) allowContact(sent.relationId, known.id);
    const contact =
      known ??
      enterPerson(service, {
        ...sent,
        ...read(body, { firstName: filled, lastName: filled }),
        mobile: sent.phoneNumber,
      });
    const role = rolesOf(world, asker.currentProgramId).find(({ id }) => id === roleId);
    if (role && !known && mayManage(world, asker, Section.TeamSettingsUsersSection, Edit))
      enrol(service, role, [contact]);
    return answer(asker, addRelation(world, sent.relationId, contact.id, sent.relationship));
  };

  /** A contact without an account gives way to whoever has the email that was entered for them. */
  const relink = (relation: Relation, personId: number, email?: string | null) => {
    const { ownerId, contactId } = relation;
    if (existingPerson(world, contactId).hasAccount || personByEmail(world, email ?? '')?.id !== personId) {
      refuse(400, 'This is somebody else’s contact.');
    }
    allowContact(ownerId, personId);
    for (const opposite of listOf(contactId)) if (opposite.contactId === ownerId) opposite.ownerId = personId;
    relation.contactId = personId;
  };

  api.get('/Relation/:id', ({ person, params }) =>
    may(person, idIn(params), View) ? listOf(idIn(params)).map(relation => answer(person, relation)) : [],
  );

  api.get<{ Querystring: { email?: string } }>('/Relation/GetExistUser', ({ query }) => {
    const person = personByEmail(world, query.email ?? '');
    return (
      person && {
        id: person.id,
        firstName: person.firstName,
        middleName: person.details.middleName,
        lastName: person.lastName,
        mobile: person.phoneNumber,
        photo: person.photo,
        identityUserId: person.hasAccount ? String(person.id) : null,
      }
    );
  });

  api.post('/Relation', create);

  api.post('/Relation/CreateRelation', create);

  /** Somebody with an account keeps their own name and address. */
  api.put('/Relation', request => {
    const relation = sentRelation(request, Edit);
    const { relationship, isGuardian, updatePersonId, firstName, middleName, lastName, email, phoneNumber } = read(
      request.body,
      { relationship: relationType, isGuardian: optional(flag), updatePersonId: optional(whole), ...contactFields },
    );
    if (updatePersonId && updatePersonId !== relation.contactId) relink(relation, updatePersonId, email);
    const contact = existingPerson(world, relation.contactId);
    if (!contact.hasAccount) {
      const names = { firstName: firstName || undefined, middleName, lastName: lastName || undefined };
      changePerson(service, contact, { ...names, email, mobile: phoneNumber });
    }
    relation.relationship = relationship;
    setGuardian(relation, isGuardian ?? relation.isGuardian);
    return answer(request.person, relation);
  });

  api.put('/Relation/ChangeGuardian', request => {
    const relation = sentRelation(request, Edit);
    setGuardian(relation, !read(request.body, { isGuardian: optional(flag) }).isGuardian);
    return answer(request.person, relation);
  });

  api.post('/Relation/SendInvites', request => {
    const team = teamFor(world, request.person, Section.TeamSettingsUsersSection, Edit);
    const relation = sentRelation(request, View);
    const contact = existingPerson(world, relation.contactId);
    if (!contact.email) refuse(400, 'This contact has no email.');
    if (!membershipOf(world, contact.id, team.id)) {
      const roles = rolesOf(world, team.id);
      enrol(service, found(roles.find(({ name }) => name === 'Parent') ?? roles.at(-1), 'The team has no role.'), [
        contact,
      ]);
    }
    invite(world, team, contact, originOf(request));
    return answer(request.person, relation);
  });

  api.delete('/Relation/:id', ({ person, params }) => {
    const { ownerId, contactId } = relationFor(person, idIn(params), Delete);
    const pair = [ownerId, contactId];
    world.relations = world.relations.filter(other => !pair.includes(other.ownerId) || !pair.includes(other.contactId));
  });
};
