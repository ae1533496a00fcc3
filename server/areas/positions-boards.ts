import { AccessFlag, PermissionSection as Section } from '../../src/core/enums/access';
import { FeatureKind } from '../../src/core/enums/features';
import { NotificationType } from '../../src/core/enums/notifications';
import { isFound } from '../../src/core/helpers/name-search';
import type { PositionsBoardThumbnail } from '../../src/positions-board/data/list/positions-board-thumbnail';
import { notify } from '../changes';
import { boardFor, boardToChange, mayOpenBoards, maySee, readerIdsOf } from '../data/boards/access';
import {
  addBoard,
  boardById,
  memberIdsOn,
  personIdsOn,
  storePositions,
  toAssign,
  toBoard,
  toPositions,
  type Position,
  type PositionsBoard,
} from '../data/boards/boards';
import { pathTo } from '../data/boards/folders';
import { fullNameOf, type Person } from '../data/people';
import { teamFor } from '../data/rights';
import { now } from '../data/time';
import { personById, type World } from '../data/world';
import { filled, idIn, list, optional, read, record, text, whole } from '../input';
import { allow, refuse } from '../refusal';
import type { Area, Service } from '../service';
import type { Wire } from '../wire';
import { admit, announce } from './chat/changes';

const { View, Create, Delete } = AccessFlag;
const { PositionsBoardModule, PositionsBoardAssignSection } = Section;

export const positionsBoards: Area = (api, service) => {
  const { world } = service;

  api.post('/PositionsBoard/Search', ({ person, body }) => {
    const { folderId, query, personIds } = read(body, {
      folderId: optional(whole),
      query: optional(text),
      personIds: optional(list(whole)),
    });
    const teamId = person.currentProgramId;
    allow(mayOpenBoards(world, person, teamId));
    return world.boards
      .filter(board => board.programId === teamId && board.parentDirectoryId === (folderId ?? null))
      .filter(({ name }) => isFound(query, name))
      .filter(board => !personIds?.length || personIdsOn(board).some(id => personIds.includes(id)))
      .filter(board => maySee(world, person, board))
      .map(toBoard);
  });

  api.get('/PositionsBoard/:id', ({ person, params }) => {
    const board = boardById(world, idIn(params));
    return board && toBoard(boardFor(world, person, board.id));
  });

  api.get('/PositionsBoardPositionList/:id', ({ person, params }) =>
    toPositions(world, boardFor(world, person, idIn(params))),
  );

  /** A folder that somebody has deleted meanwhile costs nobody the board: it comes to the top. */
  api.post('/PositionsBoard', ({ person, body }) => {
    const sent = read(body, { name: filled, programId: whole, parentDirectoryId: optional(whole) });
    const { id: programId } = teamFor(world, person, PositionsBoardModule, Create);
    allow(sent.programId === programId, 'This board belongs to another team.');
    const folder = world.folders.find(
      ({ id, programId: ownerId }) => id === sent.parentDirectoryId && ownerId === programId,
    );
    const board = addBoard(world, {
      programId,
      creatorId: person.id,
      name: sent.name.trim(),
      parentDirectoryId: folder?.id ?? null,
      positions: readPositions(world, body),
    });
    return toBoard(board);
  });

  /** Folder and picture have calls of their own. */
  api.put('/PositionsBoard', ({ person, body }) => {
    const { id, name } = read(body, { id: whole, name: filled });
    const board = boardToChange(world, person, id);
    storePositions(world, board, readPositions(world, body));
    Object.assign(board, { name: name.trim(), updateTime: now() });
    inviteToChat(service, board);
    return toBoard(board);
  });

  /** The copy is for nobody yet. */
  api.get('/PositionsBoard/Duplicate/:id', ({ person, params }) => {
    const source = boardToChange(world, person, idIn(params), PositionsBoardModule, Create);
    const { programId, parentDirectoryId, thumbnail, positions } = source;
    const name = `${source.name} (copy)`;
    return toBoard(addBoard(world, { programId, parentDirectoryId, thumbnail, positions, name, creatorId: person.id }));
  });

  api.post('/PositionsBoard/Delete', ({ person, body }) => {
    const { ids } = read(body, { ids: list(whole) });
    const team = teamFor(world, person, PositionsBoardModule, Delete);
    world.boards = world.boards.filter(({ id, programId }) => programId !== team.id || !ids.includes(id));
  });

  api.post('/PositionsBoard/UpdateThumbnail', ({ person, body }): Wire<PositionsBoardThumbnail> => {
    const { id, thumbnail } = read(body, { id: whole, thumbnail: filled });
    Object.assign(boardToChange(world, person, id), { thumbnail, updateTime: now() });
    return { id, thumbnail };
  });

  api.delete('/PositionsBoard/RemoveThumbnail/:id', ({ person, params }) => {
    Object.assign(boardToChange(world, person, idIn(params)), { thumbnail: null, updateTime: now() });
  });

  api.get('/PositionsBoardAssign/:id', ({ person, params }) =>
    toAssign(boardToChange(world, person, idIn(params), PositionsBoardAssignSection, View)),
  );

  /** Whoever has just made a board says first for whom it is, even without the right to assign. */
  api.put('/PositionsBoardAssign', ({ person, body }) => {
    const { id, ...assigned } = read(body, { id: whole, personIds: list(whole), groupIds: list(whole) });
    const made = boardById(world, id);
    const isFirst = made?.creatorId === person.id && !made.assigned;
    const board = isFirst ? made : boardToChange(world, person, id, PositionsBoardAssignSection, View);
    const former = readerIdsOf(world, board);
    board.assigned = { personIds: assigned.personIds, groupIds: assigned.groupIds };
    const added = readerIdsOf(world, board).filter(readerId => !former.includes(readerId));
    tellAssigned(service, person, board, added);
    return toAssign(board);
  });
};

/** Whoever has left the team may stay where they are. */
function readPositions(world: World, body: unknown): Position[] {
  return read(body, { positionsBoardPositions: list(record) }).positionsBoardPositions.map(position => {
    const { id, name, people } = read(position, { id: whole, name: filled, people: list(record) });
    const entries = people.map(entry => read(entry, { id: whole, personId: whole, position: whole }));
    if (!entries.every(({ personId }) => personById(world, personId))) refuse(400, 'Nobody has this id.');
    return { id, name: name.trim(), people: entries.sort((one, other) => one.position - other.position) };
  });
}

function tellAssigned(service: Service, sender: Person, board: PositionsBoard, personIds: number[]) {
  const receivers = personIds.filter(id => id !== sender.id);
  notify(service, receivers, {
    programId: board.programId,
    notificationType: NotificationType.PositionsBoard,
    title: board.name,
    detail: `${fullNameOf(sender)} has assigned this board to you.`,
    createTime: now(),
    routeParams: [board.id],
    directoryIds: pathTo(service.world, board.parentDirectoryId).map(({ id }) => id),
    senderId: sender.id,
  });
}

/** Whoever has come onto the board joins its chat. */
function inviteToChat(service: Service, board: PositionsBoard) {
  const chat = service.world.conversations.find(
    ({ featureType, featureId }) => featureType === FeatureKind.PositionsBoard && featureId === board.id,
  );
  const missing = memberIdsOn(service.world, board).filter(id => !chat?.personIds.includes(id));
  if (!chat || !missing.length) return;
  admit(service, chat, missing);
  announce(service, chat);
}
