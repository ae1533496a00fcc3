import { AccessFlag, PermissionSection as Section } from '../../src/core/enums/access';
import { isFound } from '../../src/core/helpers/name-search';
import { can } from '../data/rights';
import { list, optional, read, text, whole } from '../input';
import { allow } from '../refusal';
import type { Area } from '../service';

export const positionsBoards: Area = (api, { world }) => {
  api.post('/PositionsBoard/Search', ({ person, body }) => {
    const { folderId, query, personIds } = read(body, {
      folderId: optional(whole),
      query: optional(text),
      personIds: optional(list(whole)),
    });
    const teamId = person.currentProgramId;
    const seesAll = can(world, person, teamId, Section.PositionsBoardModule);
    allow(seesAll || can(world, person, teamId, Section.PositionsBoardViewAssignedOnlySection));
    return world.boards
      .filter(board => board.programId === teamId && board.parentDirectoryId === (folderId ?? null))
      .filter(board => seesAll || board.personIds.includes(person.id))
      .filter(board => !personIds?.length || board.personIds.some(id => personIds.includes(id)))
      .filter(({ name }) => isFound(query, name));
  });

  api.post('/PositionsBoard/Delete', ({ person, body }) => {
    const { ids } = read(body, { ids: list(whole) });
    const teamId = person.currentProgramId;
    allow(can(world, person, teamId, Section.PositionsBoardModule, AccessFlag.Delete), 'You may not delete boards.');
    world.boards = world.boards.filter(({ id, programId }) => programId !== teamId || !ids.includes(id));
  });
};
