import { isElsewhere } from '~/core/sanitiser/server-address';

const filePath = /^\/api\/File\/(?:(?:Preview|Document)\/)?(\d+)(?:\/|$)/i;

/** The id in an address of the server's own files; nothing for any other address. */
export function serverFileId(address: string | null | undefined) {
  if (!address || !URL.canParse(address, document.baseURI) || isElsewhere(address)) return undefined;
  const [, id] = filePath.exec(new URL(address, document.baseURI).pathname) ?? [];
  return Number(id) || undefined;
}
