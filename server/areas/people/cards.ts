import { AccessFlag, PermissionSection as Section } from '../../../src/core/enums/access';
import type { PersonDetails } from '../../../src/core/models/person-details';
import type { Member } from '../../data/members';
import type { Person } from '../../data/people';
import { toPersonDetails, toPersonInfo } from '../../data/person-records';
import { can } from '../../data/rights';
import { contactIdsOf, membershipOf } from '../../data/world';
import { filled, idIn, optional, read, text, whole } from '../../input';
import { allow } from '../../refusal';
import type { Area } from '../../service';
import type { Wire } from '../../wire';
import { existingPerson, isInOpenTeam, mayManage, memberFor } from './access';
import { changePerson } from './details';

const { View, Edit } = AccessFlag;
const note = optional(text);

export const cards: Area = (api, service) => {
  const { world } = service;

  const mayNote = (asker: Person, flag: AccessFlag) =>
    can(world, asker, asker.currentProgramId, Section.PersonInfoNotesSection, flag);
  const notesFor = (asker: Person, member?: Member) => (mayNote(asker, View) ? member?.notes : undefined);

  api.get('/PersonEdit/Get/:id', ({ person: asker, params }): Wire<PersonDetails> | null => {
    const id = idIn(params);
    const member = membershipOf(world, id, asker.currentProgramId);
    if (!member && !contactIdsOf(world, asker.id).includes(id)) return null;
    return { ...toPersonDetails(existingPerson(world, id)), notes: notesFor(asker, member) };
  });

  api.put('/PersonEdit/Update', ({ person: asker, body }): Wire<PersonDetails> => {
    const fields = { firstName: filled, middleName: note, lastName: filled, mobile: note, photo: note, notes: note };
    const { id, firstName, middleName, lastName, mobile, photo, notes } = read(body, { id: whole, ...fields });
    const { person, member } = memberFor(world, asker, id, Section.PersonInfoModule, Edit);
    changePerson(service, person, { firstName, middleName, lastName, mobile, photo });
    if (notes !== undefined && mayNote(asker, Edit)) member.notes = notes;
    return {
      id,
      firstName: person.firstName,
      middleName: person.details.middleName,
      lastName: person.lastName,
      mobile: person.phoneNumber,
      photo: person.photo,
      notes: notesFor(asker, member),
    };
  });

  api.put('/PersonEdit/UpdateNotes', ({ person, body }) => {
    const { id, notes } = read(body, { id: whole, notes: text });
    memberFor(world, person, id, Section.PersonInfoNotesSection, Edit).member.notes = notes;
  });

  /** Of the open team's people, and for its staff also of their contacts. */
  api.get('/PersonInfo/:id', ({ person: asker, params }) => {
    const id = idIn(params);
    const isContact = world.relations.some(
      ({ ownerId, contactId }) => contactId === id && isInOpenTeam(world, asker, ownerId),
    );
    allow(
      asker.isAdmin ||
        isInOpenTeam(world, asker, id) ||
        (isContact && mayManage(world, asker, Section.PersonInfoContactsSection)),
    );
    return toPersonInfo(existingPerson(world, id));
  });
};
