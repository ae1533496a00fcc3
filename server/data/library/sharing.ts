import { FileAccessLevel } from '../../../src/core/enums/access';
import { groupsOf, type World } from '../world';
import type { LibraryEntry } from './entries';

export interface Audience {
  personIds: number[];
  groupIds: number[];
}

export const nobody = (): Audience => ({ personIds: [], groupIds: [] });

export const audienceOf = ({ editors, viewers }: LibraryEntry): Audience => ({
  personIds: [...new Set([...editors.personIds, ...viewers.personIds])],
  groupIds: [...new Set([...editors.groupIds, ...viewers.groupIds])],
});

export function peopleOf(world: World, programId: number, { personIds, groupIds }: Audience) {
  const groups = groupIds.length ? groupsOf(world, programId).filter(({ id }) => groupIds.includes(id)) : [];
  return [...new Set([...personIds, ...groups.flatMap(group => group.personIds)])];
}

/** From the topmost folder down to the entry itself. */
export function pathTo(world: World, entry: LibraryEntry): LibraryEntry[] {
  const folder = entry.directoryId && world.library.find(({ id }) => id === entry.directoryId);
  return [...(folder ? pathTo(world, folder) : []), entry];
}

/** Owners and editors have all rights. A folder hands its own down, as far as the person has not withdrawn. */
export function accessTo(world: World, entry: LibraryEntry, personId: number) {
  const isIn = (audience: Audience) => peopleOf(world, entry.programId, audience).includes(personId);
  return pathTo(world, entry).reduce((above: FileAccessLevel, { ownerId, withdrawnIds, editors, viewers }) => {
    if (ownerId === personId) return FileAccessLevel.Delete;
    if (withdrawnIds.includes(personId)) return FileAccessLevel.NoAccess;
    if (isIn(editors)) return FileAccessLevel.Delete;
    return above || (isIn(viewers) ? FileAccessLevel.View : FileAccessLevel.NoAccess);
  }, FileAccessLevel.NoAccess);
}

export function whoSees(world: World, entry: LibraryEntry) {
  const named = pathTo(world, entry).flatMap(step => [
    step.ownerId,
    ...peopleOf(world, step.programId, audienceOf(step)),
  ]);
  return [...new Set(named)].filter(id => accessTo(world, entry, id));
}

/** It stands at the top of what others share with the person: no folder around it is theirs to see. */
export function isSharedAtTop(world: World, entry: LibraryEntry, personId: number) {
  const { personIds, groupIds } = audienceOf(entry);
  if (entry.ownerId === personId || !(personIds.length + groupIds.length)) return false;
  return pathTo(world, entry).find(step => accessTo(world, step, personId)) === entry;
}
