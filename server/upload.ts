import multipart from '@fastify/multipart';
import type { FastifyInstance } from 'fastify';
import type { AttachedFile } from '../src/core/models/attached-file';
import type { NewFile } from './data/files';
import type { Person } from './data/people';
import { dropUpload, receivePart, wholeOf } from './data/uploads';
import type { World } from './data/world';
import { optional, read, record, text, whole } from './input';
import { refuse } from './refusal';
import type { Wire } from './wire';

interface FilePart {
  bytes: Buffer;
  name?: string;
  type?: string;
}

/** A form becomes the request's body, with a field for each part. */
export function acceptForms(app: FastifyInstance) {
  return app.register(multipart, {
    attachFieldsToBody: 'keyValues',
    async onFile(part) {
      const value: FilePart = { bytes: await part.toBuffer(), name: part.filename, type: part.mimetype };
      Object.assign(part, { value });
    },
  });
}

/**
 * Reads a browser's form (the parts "file" and "model") or a phone's JSON (the model, with `file` as base64).
 * `file` is ready for `storeFile`; `model` holds whatever else the client said.
 */
export function readUpload(
  body: unknown,
  usualType = 'application/octet-stream',
): { file: NewFile; model: Wire<AttachedFile> } {
  const { file, ...fields } = read(body, { file: (value: unknown) => text(value) || isFilePart(value) });
  const part: FilePart = text(file) ? { bytes: Buffer.from(file, 'base64') } : file;
  const model = read('model' in fields ? parsed(fields.model) : fields, {
    name: optional(text),
    type: optional(text),
    uuid: optional(text),
  });
  return {
    model,
    file: {
      bytes: part.bytes,
      name: model.name || part.name || 'File',
      type: model.type || part.type || usualType,
      uuid: model.uuid || undefined,
    },
  };
}

/** Gives the whole file with its last part. Without `size` the part is the whole file. */
export function collectPart(world: World, { id }: Person, part: NewFile, model: Wire<AttachedFile>): NewFile | null {
  const { uuid, size, bytesOffset } = read(model, { uuid: text, size: optional(whole), bytesOffset: optional(whole) });
  const offset = bytesOffset ?? 0;
  const upload = receivePart(world, id, uuid, offset, part.bytes);
  if (size && offset + part.bytes.length < size) return null;
  dropUpload(world, id, uuid);
  return { ...part, bytes: wholeOf(upload) };
}

const isFilePart = (value: unknown): value is FilePart => record(value) && Buffer.isBuffer(value['bytes']);

function parsed(model: unknown): unknown {
  try {
    return text(model) ? JSON.parse(model) : model;
  } catch {
    return refuse(400, 'The part "model" is not JSON.');
  }
}
