import { AccessFlag, PermissionSection as Section } from '../../../src/core/enums/access';
import { allow, found } from '../../refusal';
import { peopleOf } from '../library/sharing';
import type { Person } from '../people';
import { can } from '../rights';
import { memberIdsOf, personById, type World } from '../world';
import { boardById, type PositionsBoard } from './boards';

const { PositionsBoardModule, PositionsBoardViewAssignedOnlySection } = Section;
const gone = 'This board no longer exists.';

/** Whether the person may open any board of the team. */
export const mayOpenBoards = (world: World, person: Person, programId: number | null) =>
  [PositionsBoardModule, PositionsBoardViewAssignedOnlySection].some(section => can(world, person, programId, section));

/** Those for whom it is, as far as they may open boards. */
export function readerIdsOf(world: World, { programId, assigned }: PositionsBoard) {
  const ids = assigned ? peopleOf(world, programId, assigned) : [];
  return memberIdsOf(world, programId).filter(
    id => ids.includes(id) && mayOpenBoards(world, personById(world, id)!, programId),
  );
}

export const maySee = (world: World, person: Person, board: PositionsBoard) =>
  can(world, person, board.programId, PositionsBoardModule) || readerIdsOf(world, board).includes(person.id);

/** A board of the open team, if it is for this person. */
export function boardFor(world: World, person: Person, id: number) {
  const board = found(boardById(world, id), gone);
  allow(board.programId === person.currentProgramId && maySee(world, person, board), 'This board is not for you.');
  return board;
}

export function boardToChange(
  world: World,
  person: Person,
  id: number,
  section = PositionsBoardModule,
  flag = AccessFlag.Edit,
) {
  const board = found(boardById(world, id), gone);
  allow(board.programId === person.currentProgramId, 'This board belongs to another team.');
  allow(can(world, person, board.programId, section, flag), 'You may not change this board.');
  return board;
}
