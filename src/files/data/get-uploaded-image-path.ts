import type { FileOperation } from '~/core/models/file-operation';

/** Returns the path of an uploaded image on the server. Throws if the response contains no path. */
export function getUploadedImagePath(response: FileOperation | null) {
  if (!response?.result) throw new Error(response?.error || 'The server has named no path for the image.');
  return response.result;
}
