import { RelationType } from '../../src/core/enums/people';
import type { Relation as RelationModel } from '../../src/core/models/relation';
import type { Wire } from '../wire';
import { fullNameOf } from './people';
import { membershipsOf, nextId, personById, type World } from './world';

/** One direction of a contact: an entry in its owner's list. */
export interface Relation {
  id: number;
  ownerId: number;
  contactId: number;
  /** What the contact is to the owner. */
  relationship: RelationType;
  isGuardian: boolean;
}

const { Parent, Child, Spouse, Other } = RelationType;
const opposites = { Parent: Child, Child: Parent, Spouse, Other };

/** Adds both directions, and answers the owner's. */
export function addRelation(world: World, ownerId: number, contactId: number, relationship: RelationType) {
  const id = nextId(world.relations);
  const relation: Relation = { id, ownerId, contactId, relationship, isGuardian: false };
  world.relations.push(relation, {
    ...relation,
    id: id + 1,
    ownerId: contactId,
    contactId: ownerId,
    relationship: opposites[relationship],
  });
  return relation;
}

export function addFirstRelations(world: World) {
  addRelation(world, 102, 103, Parent).isGuardian = true;
  addRelation(world, 102, 137, Parent);
  addRelation(world, 117, 129, Parent).isGuardian = true;
  addRelation(world, 117, 138, Other);
  addRelation(world, 117, 139, Parent);
  addRelation(world, 111, 130, Parent);
}

export function toRelation(world: World, programId: number | null, relation: Relation): Wire<RelationModel> {
  const { id, ownerId, contactId, relationship, isGuardian } = relation;
  const contact = personById(world, contactId)!;
  const programIds = membershipsOf(world, contactId).map(member => member.programId);
  // The pair comes either way round.
  const [personId, relationId] = contactId % 2 ? [ownerId, contactId] : [contactId, ownerId];
  return {
    id,
    personId,
    relationId,
    relationship,
    isGuardian,
    canBeGuardian: relationship !== Child,
    isRegistered: contact.hasAccount,
    isInProgram: programIds.includes(programId!),
    programIds,
    email: contact.email || null,
    firstName: contact.firstName,
    middleName: contact.details.middleName,
    lastName: contact.lastName,
    phoneNumber: contact.phoneNumber || null,
    name: fullNameOf(contact),
    photo: contact.photo,
    details: [relationship],
  };
}
