import { AccessFlag, FileAccessLevel, PermissionSection } from '../../../src/core/enums/access';
import { entryById } from '../../data/library/entries';
import { accessTo } from '../../data/library/sharing';
import type { Person } from '../../data/people';
import { can } from '../../data/rights';
import { currentTeamOf, type World } from '../../data/world';
import { allow, found, refuse } from '../../refusal';

/** Where a new entry goes, and whose it will be. */
export interface Place {
  programId: number;
  ownerId: number;
  directoryId: number | null;
}

const gone = 'This file or folder no longer exists.';

/** The id of the current team, in whose library the person's role allows it. */
export function teamFor(world: World, person: Person, flag = AccessFlag.View) {
  const { id } = found(currentTeamOf(world, person), 'Choose a team first.');
  allow(can(world, person, id, PermissionSection.LibraryModule, flag));
  return id;
}

/** For more than a look it takes the role's right, and all rights in the entry. */
export function entryFor(world: World, person: Person, id: number, flag = AccessFlag.View) {
  const entry = found(entryById(world, id), gone);
  const level = accessTo(world, entry, person.id);
  allow(can(world, person, entry.programId, PermissionSection.LibraryModule, flag));
  allow(level >= (flag === AccessFlag.View ? FileAccessLevel.View : FileAccessLevel.Delete));
  return entry;
}

export function folderFor(world: World, person: Person, id: number, flag?: AccessFlag) {
  const folder = entryFor(world, person, id, flag);
  return folder.file || folder.programId !== person.currentProgramId ? refuse(404, gone) : folder;
}

export const placeFor = (world: World, person: Person, folderId?: number | null, flag = AccessFlag.Create): Place => ({
  programId: teamFor(world, person, flag),
  ownerId: person.id,
  directoryId: folderId ? folderFor(world, person, folderId, flag).id : null,
});
