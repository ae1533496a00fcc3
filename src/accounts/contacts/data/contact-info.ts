import type { Relation } from '~/core/models/relation';
import { PersonInfo } from '~/shared/people/person-info';

/** What the side panel shows of a contact. The person's own record can't know what they are to whom. */
export function toContactInfo(person: PersonInfo, relation?: Relation) {
  return new PersonInfo({
    ...person,
    phoneNumber: person.phoneNumber || person.mobile,
    relationship: relation?.relationship,
  });
}
