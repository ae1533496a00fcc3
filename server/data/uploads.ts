import { refuse } from '../refusal';
import type { World } from './world';

/** The parts of a file that have come so far. */
export interface Upload {
  uuid: string;
  personId: number;
  parts: { offset: number; bytes: Buffer }[];
}

/** A part that comes again takes the place of its former self and of all after it. */
export function receivePart(world: World, personId: number, uuid: string, offset: number, bytes: Buffer) {
  const begun = world.uploads.find(upload => upload.uuid === uuid && upload.personId === personId);
  const before = begun?.parts.filter(part => part.offset < offset) ?? [];
  const length = before.reduce((sum, part) => sum + part.bytes.length, 0);
  if (length !== offset) refuse(400, 'A part before this one is missing.');
  const upload = { uuid, personId, parts: [...before, { offset, bytes }] };
  dropUpload(world, personId, uuid);
  world.uploads.push(upload);
  return upload;
}

export function dropUpload(world: World, personId: number, uuid: string) {
  world.uploads = world.uploads.filter(upload => upload.uuid !== uuid || upload.personId !== personId);
}

export const wholeOf = ({ parts }: Upload) => Buffer.concat(parts.map(({ bytes }) => bytes));
