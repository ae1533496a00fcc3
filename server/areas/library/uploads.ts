import type { FileOperation } from '../../../src/core/models/file-operation';
import { FileOperationType, UploadOperationStatus } from '../../../src/files/data/files.enums';
import { fileByUuid } from '../../data/files';
import { dropUpload, receivePart, wholeOf } from '../../data/uploads';
import { flag, optional, read, text, whole } from '../../input';
import { allow } from '../../refusal';
import type { Area } from '../../service';
import { readUpload } from '../../upload';
import type { Wire } from '../../wire';
import { toCompletedUpload } from '../files';
import { placeFor } from './access';
import { addFile } from './changes';

export const uploads: Area = (api, service) => {
  const { world } = service;

  /** Without `size` the part is the whole file. A file that is whole already is not stored again. */
  api.post('/LibraryFile/Upload', ({ person, body }): Wire<FileOperation> => {
    const { file, model } = readUpload(body);
    const { uuid, size, bytesOffset, directoryId, needCreateRecent } = read(model, {
      uuid: text,
      size: optional(whole),
      bytesOffset: optional(whole),
      directoryId: optional(whole),
      needCreateRecent: optional(flag),
    });
    const place = placeFor(world, person, directoryId);
    const offset = bytesOffset ?? 0;
    const upload = receivePart(world, person.id, uuid, offset, file.bytes);
    if (size && offset + file.bytes.length < size) {
      return { uuid, operationType: FileOperationType.Upload, operationStatus: UploadOperationStatus.Started };
    }

    dropUpload(world, person.id, uuid);
    const former = fileByUuid(world, uuid);
    if (former) {
      allow(former.ownerId === person.id, 'This file belongs to somebody else.');
      return toCompletedUpload(former);
    }
    const entry = addFile(service, place, { ...file, bytes: wholeOf(upload) });
    if (file.type.startsWith('video/')) entry.questionsUntilReady = 2;
    if (needCreateRecent) entry.openedAt[person.id] = Date.now();
    return toCompletedUpload(entry.file!);
  });

  api.delete<{ Params: { uuid: string } }>('/LibraryFile/DeleteChunk/:uuid', ({ person, params }) => {
    dropUpload(world, person.id, params.uuid);
  });
};
