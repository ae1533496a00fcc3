import { randomUUID } from 'node:crypto';
import { parse } from 'node:path';
import { zipSync, type Zippable } from 'fflate';
import type { FileOperation } from '../../../src/core/models/file-operation';
import { FileOperationType, UploadOperationStatus } from '../../../src/files/data/files.enums';
import { fileById } from '../../data/files';
import { entriesIn, type LibraryEntry } from '../../data/library/entries';
import type { Archive } from '../../data/library/tasks';
import type { Person } from '../../data/people';
import { nextId } from '../../data/world';
import { sendFile } from '../../download';
import { list, whole } from '../../input';
import { found, refuse } from '../../refusal';
import type { Area } from '../../service';
import type { Wire } from '../../wire';
import { checkReader } from '../files';
import { entryFor } from './access';

type Packed = [name: string, content: Zippable[string]];

const idsIn = (body: unknown) =>
  list(whole)(body) && body.length ? body : refuse(400, 'The request needs a list of ids.');

/** Of library entries, of a conversation's attachments, or of what a post names. */
export const archives: Area = (api, { world }) => {
  const pack = ({ id, name, file }: LibraryEntry): Packed =>
    file ? [file.name, file.bytes] : [name, toFolder(entriesIn(world, id).map(pack))];

  function packFor(person: Person, id: number): Packed {
    const file = fileById(world, id);
    if (!file) return pack(entryFor(world, person, id));
    checkReader(world, person, file);
    return [file.name, file.bytes];
  }

  const listedFor = ({ id }: Person) => world.archives.filter(({ personId, isListed }) => personId === id && isListed);

  api.post('/LibraryFileEntry/DownloadMultiStart/:folderId', ({ person, body }) => {
    const packed = idsIn(body).map(id => packFor(person, id));
    const archive: Archive = {
      id: nextId(world.archives),
      guid: randomUUID(),
      personId: person.id,
      name: `${packed.length === 1 ? packed[0][0] : 'Files'}.zip`,
      bytes: Buffer.from(zipSync(toFolder(packed), { level: 0 })),
      isReady: false,
      isListed: true,
    };
    world.archives.push(archive);
    return toOperation(archive);
  });

  api.get('/LibraryFileOperationList/Get', ({ person }) =>
    listedFor(person).map(archive => toOperation(Object.assign(archive, { isReady: true }))),
  );

  api.post('/LibraryFileOperation/Delete', ({ person, body }) =>
    listedFor(person)
      .filter(({ id }) => idsIn(body).includes(id))
      .map(archive => toOperation(Object.assign(archive, { isListed: false }))),
  );

  api.get<{ Params: { guid: string } }>(
    '/LibraryFileEntry/DownloadMultiResult/:guid/:name',
    ({ person, params }, reply) => {
      const archive = world.archives.find(({ guid, personId }) => guid === params.guid && personId === person.id);
      return sendFile(reply, { ...found(archive, 'This archive no longer exists.'), type: 'application/zip' });
    },
  );
};

/** Namesakes are numbered, and no name leads out of its folder. */
function toFolder(packed: Packed[]): Zippable {
  const folder = new Map<string, Packed[1]>();
  for (const [wanted, content] of packed) {
    const { name, ext } = parse(wanted.replace(/[\\/]|^\.+$/g, '_'));
    let free = name + ext;
    for (let number = 2; folder.has(free); number++) free = `${name} (${number})${ext}`;
    folder.set(free, content);
  }
  return Object.fromEntries(folder);
}

const toOperation = ({ id, guid, name, isReady }: Archive): Wire<FileOperation> => ({
  id,
  guid,
  operationType: FileOperationType.Download,
  operationStatus: isReady ? UploadOperationStatus.Completed : UploadOperationStatus.Started,
  result: isReady ? name : null,
});
