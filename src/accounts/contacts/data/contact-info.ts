import type { Relation } from '~/core/models/relation';
import { PersonInfo } from '~/shared/people/person-info';

/** Returns a contact's details for the side panel. Only `relation` contains the relationship, for example "child". */
export function toContactInfo(person: PersonInfo, relation?: Relation) {
  return new PersonInfo({
    ...person,
    phoneNumber: person.phoneNumber || person.mobile,
    relationship: relation?.relationship,
  });
}
