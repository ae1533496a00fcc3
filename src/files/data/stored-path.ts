import type { FileOperation } from '~/core/models/file-operation';

/** Where an uploaded picture is from now on. A reply without a path is a failure. */
export function storedPath(reply: FileOperation | null) {
  if (!reply?.result) throw new Error(reply?.error || 'The server has named no path for the image.');
  return reply.result;
}
