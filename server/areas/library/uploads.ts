import { fileByUuid } from '../../data/files';
import { dropUpload } from '../../data/uploads';
import { flag, optional, read, text, whole } from '../../input';
import { allow } from '../../refusal';
import type { Area } from '../../service';
import { collectPart, readUpload } from '../../upload';
import { toCompletedUpload, toStartedUpload } from '../files';
import { placeFor } from './access';
import { addFile } from './changes';

export const uploads: Area = (api, service) => {
  const { world } = service;

  /** A file that is whole already is not stored again. */
  api.post('/LibraryFile/Upload', ({ person, body }) => {
    const { file: part, model } = readUpload(body);
    const { uuid, directoryId, needCreateRecent } = read(model, {
      uuid: text,
      directoryId: optional(whole),
      needCreateRecent: optional(flag),
    });
    const place = placeFor(world, person, directoryId);
    const file = collectPart(world, person, part, model);
    if (!file) return toStartedUpload(part);

    const former = fileByUuid(world, uuid);
    if (former) {
      allow(former.ownerId === person.id, 'This file belongs to somebody else.');
      return toCompletedUpload(former);
    }
    const entry = addFile(service, place, file);
    if (file.type.startsWith('video/')) entry.file!.questionsUntilReady = 2;
    if (needCreateRecent) entry.openedAt[person.id] = Date.now();
    return toCompletedUpload(entry.file!);
  });

  api.delete<{ Params: { uuid: string } }>('/LibraryFile/DeleteChunk/:uuid', ({ person, params }) => {
    dropUpload(world, person.id, params.uuid);
  });
};
