import { parse } from 'node:path';
import type { FastifyReply, FastifyRequest } from 'fastify';
import { FileOperationType, UploadOperationStatus } from '../../src/files/data/files.enums';
import type { FileOperation } from '../../src/core/models/file-operation';
import {
  fileById,
  fileByUuid,
  poster,
  removeFiles,
  sourceOf,
  storeFile,
  type NewFile,
  type StoredFile,
} from '../data/files';
import { writePdf } from '../data/pdf';
import type { Person } from '../data/people';
import { drawLogo, drawNobody, drawPage, drawPortrait } from '../data/pictures';
import { isShownInQuiz } from '../data/quizzes/access';
import { firstLogoId } from '../data/teams';
import { isOnWall } from '../data/wall/posts';
import { personById, teamById, type World } from '../data/world';
import { sendFile } from '../download';
import { idIn, list, whole } from '../input';
import { found, refuse } from '../refusal';
import { withoutSession, type Area } from '../service';
import { readUpload } from '../upload';
import type { Wire } from '../wire';
import { conversationFor } from './chat/access';
import { entryFor } from './library/access';

type Send = (reply: FastifyReply, file: StoredFile) => FastifyReply;

const documents = ['.pdf', '.doc', '.docx', '.xls', '.xlsx', '.ppt', '.pptx', '.txt', '.csv'];
const pictures = ['.png', '.jpg', '.jpeg', '.gif', '.webp', '.svg', '.heic'];
const gone = 'This file no longer exists.';

export const files: Area = (api, { world }) => {
  const draw = (id: number) => {
    if (id === 0) return drawNobody();
    const [person, team] = [personById(world, id), teamById(world, id - firstLogoId)];
    return person ? drawPortrait(person) : team && drawLogo(team);
  };

  /** Portraits and logos are drawn for anybody; stored files need a session. */
  const byId = (address: string, send: Send) =>
    api.get(address, withoutSession, ({ params, person }, reply) => {
      const file = fileById(world, idIn(params));
      if (!file) return sendDrawing(reply, found(draw(idIn(params)), gone));
      if (!person && !(file.isFree && address.startsWith('/File/Free'))) refuse(401, 'Please sign in.');
      checkReader(world, person, file);
      return send(reply, file);
    });

  const byUuid = (address: string, send: Send) =>
    api.get(address, ({ params, person }: FastifyRequest<{ Params: { uuid: string } }>, reply) => {
      const file = found(fileByUuid(world, params.uuid), gone);
      checkReader(world, person, file);
      return send(reply, file);
    });

  for (const address of ['/File/Preview/:id', '/File/Free/:id', '/File/Document/:id', '/File/:id/Download']) {
    byId(address, sendFile);
    byId(`${address}/original`, sendFile);
    byId(`${address}/:width/:height?`, sendThumbnail);
  }
  byId('/File/GetPersonAvatar/:id/:width/:height', sendThumbnail);
  byId('/File/GetPersonAvatar/:id', sendThumbnail);
  byId('/File/:id/Preview', sendAsPdf);
  byId('/File/Preview/Video/:id', sendFile);
  for (const size of ['', '/:width/:height']) {
    byId(`/File/:id/Thumbnail${size}`, sendThumbnail);
    byId(`/File/Preview/Video/Thumbnail/:id${size}`, sendThumbnail);
    byUuid(`/File/Chat/Video/Thumbnail/:uuid${size}`, sendThumbnail);
  }
  byUuid('/File/Chat/:uuid', sendFile);
  byUuid('/File/Chat/:uuid/:width/:height', sendThumbnail);
  byUuid('/File/Chat/Video/:uuid', sendFile);
  byUuid('/File/ChatPreview/:uuid', sendAsPdf);

  api.post('/File/Upload', ({ person, body }) => storeUpload(world, person, body));

  api.post('/File/Delete', ({ person, body }) => {
    const ids = list(whole)(body) ? body : refuse(400, 'The request needs a list of ids.');
    removeFiles(world, file => file.ownerId === person.id && !file.isInLibrary && ids.includes(file.id));
  });

  api.get('/File/PreviewFileExtensions', () => [...documents, ...pictures]);
  api.get('/File/ThumbnailFileExtensions', () => ['.pdf', ...pictures]);
};

export function checkReader(world: World, person: Person, file: StoredFile) {
  if (isOnWall(world, person, file.id)) return;
  if (file.conversationId) conversationFor(world, person, file.conversationId);
  if (file.isInLibrary && !isShownInQuiz(world, person, file.id)) entryFor(world, person, file.id);
}

/** A whole file in one request. */
export function storeUpload(world: World, person: Person, body: unknown, usualType?: string) {
  const { file, model } = readUpload(body, usualType);
  if (!file.bytes.length) refuse(400, 'The file is empty.');
  return toCompletedUpload(storeFile(world, { ...file, ownerId: person.id, isFree: !!model.isFree }));
}

export const toStartedUpload = ({ uuid }: NewFile): Wire<FileOperation> => ({
  operationType: FileOperationType.Upload,
  operationStatus: UploadOperationStatus.Started,
  uuid,
});

export const toCompletedUpload = (file: StoredFile): Wire<FileOperation> => ({
  operationType: FileOperationType.Upload,
  operationStatus: UploadOperationStatus.Completed,
  fileId: file.id,
  uuid: file.uuid,
  result: sourceOf(file),
});

const isDocument = ({ name }: StoredFile) => documents.includes(parse(name).ext.toLowerCase());

/** Nothing is scaled: a picture is its own thumbnail. */
const sendThumbnail: Send = (reply, file) => {
  if (file.type.startsWith('image/')) return sendFile(kept(reply), file);
  if (file.type.startsWith('video/')) return kept(reply).type('image/jpeg').send(poster);
  return isDocument(file) ? sendDrawing(reply, drawPage()) : refuse(404, 'This file has no thumbnail.');
};

/** Nothing is converted: an office file becomes two pages under its name. */
const sendAsPdf: Send = (reply, file) => {
  if (file.type === 'application/pdf' || file.type.startsWith('image/')) return sendFile(reply, file);
  if (!isDocument(file)) refuse(404, 'This file has no preview.');
  const { name } = parse(file.name);
  return sendFile(reply, { name: `${name}.pdf`, type: 'application/pdf', bytes: writePdf(name, 2) });
};

const sendDrawing = (reply: FastifyReply, svg: string) => kept(reply).type('image/svg+xml').send(svg);

const kept = (reply: FastifyReply) => reply.header('cache-control', 'private, max-age=3600');
