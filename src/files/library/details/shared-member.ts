import { FileAccessLevel } from '~/core/enums/access';
import { PersonNameHelper } from '~/core/helpers/person-name.helper';
import type { LibraryFileSharing } from '~/core/models/library-file-sharing';

/** A person or group with access to an entry. The name is missing if the person or group is no longer in the team. */
export interface SharedMember {
  id: number;
  isGroup: boolean;
  accessLevel: FileAccessLevel;
  name?: string;
  photo?: string;
}

interface Named {
  id: number;
  name?: string;
  firstName?: string;
  lastName?: string;
  photo?: string;
}

/** Returns everybody with access to an entry: groups before people, and in both lists editors before viewers. */
export function createSharedMembers(
  people: readonly Named[],
  groups: readonly Named[],
  sharing: LibraryFileSharing | null,
) {
  if (!sharing) return [];
  const levels = [
    { accessLevel: FileAccessLevel.Edit, ...sharing.editAccess },
    { accessLevel: FileAccessLevel.View, ...sharing.viewAccess },
  ];
  const sharedGroups = levels.flatMap(({ accessLevel, groupIds }) =>
    (groupIds ?? []).map((id): SharedMember => {
      return { id, isGroup: true, accessLevel, name: groups.find(group => group.id === id)?.name };
    }),
  );
  const sharedPeople = levels.flatMap(({ accessLevel, personIds }) =>
    (personIds ?? []).map((id): SharedMember => {
      const person = people.find(member => member.id === id);
      return {
        id,
        isGroup: false,
        accessLevel,
        name: person && PersonNameHelper.getFullname(person),
        photo: person?.photo,
      };
    }),
  );
  return [...sharedGroups, ...sharedPeople];
}
