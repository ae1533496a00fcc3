/** A place in the client as the redirection stores it; parts that a link leaves out are skipped. */
export function destinationText(...segments: (string | number | undefined)[]) {
  return segments.filter(segment => segment !== undefined).join('/');
}
