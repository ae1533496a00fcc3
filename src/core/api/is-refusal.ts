/** The server has said no; otherwise it could not be reached, or has failed itself. */
export function isRefusal({ status }: { status?: number }) {
  return !!status && status < 500;
}
