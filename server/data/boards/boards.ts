import type { Assign } from '../../../src/core/models/assign';
import type { PositionCard } from '../../../src/positions-board/data/positions/position-card';
import type { PositionsBoard as PositionsBoardModel } from '../../../src/positions-board/data/board/positions-board';
import type { Wire } from '../../wire';
import type { Audience } from '../library/sharing';
import { fullNameOf } from '../people';
import { now } from '../time';
import { memberIdsOf, membershipOf, nextId, personById, type World } from '../world';

export interface PositionsBoard {
  id: number;
  programId: number;
  creatorId: number;
  name: string;
  /** null at the top. */
  parentDirectoryId: number | null;
  /** The picture's path. */
  thumbnail: string | null;
  positions: Position[];
  /** For whom it is. Nothing until somebody says so for the first time. */
  assigned: Audience | null;
  updateTime: number;
}

export interface Position {
  id: number;
  name: string;
  /** In their order. */
  people: { id: number; personId: number }[];
}

export type NewBoard = Partial<PositionsBoard> & Pick<PositionsBoard, 'programId' | 'creatorId' | 'name'>;

export function addBoard(world: World, { positions = [], ...details }: NewBoard) {
  const board: PositionsBoard = {
    id: nextId(world.boards),
    parentDirectoryId: null,
    thumbnail: null,
    positions: [],
    assigned: null,
    updateTime: now(),
    ...details,
  };
  world.boards.push(board);
  if (positions.length) storePositions(world, board, positions);
  return board;
}

/** What the board doesn't hold yet, and what comes twice, gets an id of its own. */
export function storePositions(world: World, board: PositionsBoard, positions: Position[]) {
  const all = world.boards.flatMap(other => other.positions);
  const positionId = giveIds(board.positions, nextId(all));
  const entryId = giveIds(board.positions.flatMap(peopleOf), nextId(all.flatMap(peopleOf)));
  board.positions = positions.map(({ id, name, people }) => ({
    id: positionId(id),
    name,
    people: people.map(entry => ({ id: entryId(entry.id), personId: entry.personId })),
  }));
}

const peopleOf = ({ people }: Position) => people;

function giveIds(held: { id: number }[], next: number) {
  const free = new Set(held.map(({ id }) => id));
  return (id: number) => (free.delete(id) ? id : next++);
}

export const boardById = (world: World, id: number) => world.boards.find(board => board.id === id);

export const personIdsOn = ({ positions }: PositionsBoard) => [
  ...new Set(positions.flatMap(peopleOf).map(({ personId }) => personId)),
];

/** Those among them who are still in the team. */
export const memberIdsOn = (world: World, board: PositionsBoard) =>
  personIdsOn(board).filter(id => memberIdsOf(world, board.programId).includes(id));

export const toBoard = (board: PositionsBoard): Wire<PositionsBoardModel> => ({
  id: board.id,
  name: board.name,
  programId: board.programId,
  parentDirectoryId: board.parentDirectoryId,
  isPrivate: true,
  thumbnail: board.thumbnail,
  personIds: personIdsOn(board),
  updateTime: board.updateTime,
});

export const toPositions = (world: World, { id, programId, positions }: PositionsBoard): Wire<PositionCard>[] =>
  positions.map(({ people, ...position }) => ({
    ...position,
    positionsBoardId: id,
    people: people.map((entry, place) => {
      const person = personById(world, entry.personId)!;
      const roleId = membershipOf(world, person.id, programId)?.roleId ?? 0;
      return { ...entry, position: place, name: fullNameOf(person), photo: person.photo, roleId };
    }),
  }));

export const toAssign = ({ id, assigned }: PositionsBoard): Wire<Assign> | null => assigned && { id, ...assigned };
