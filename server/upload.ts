import multipart from '@fastify/multipart';
import type { FastifyInstance } from 'fastify';
import type { AttachedFile } from '../src/core/models/attached-file';
import type { NewFile } from './data/files';
import { optional, read, record, text } from './input';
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
export function readUpload(body: unknown): { file: NewFile; model: Wire<AttachedFile> } {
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
      type: model.type || part.type || 'application/octet-stream',
      uuid: model.uuid || undefined,
    },
  };
}

const isFilePart = (value: unknown): value is FilePart => record(value) && Buffer.isBuffer(value['bytes']);

function parsed(model: unknown): unknown {
  try {
    return text(model) ? JSON.parse(model) : model;
  } catch {
    return refuse(400, 'The part "model" is not JSON.');
  }
}
