/** Joins the URL segments of a destination, without the parts that the link leaves out. */
export function buildDestinationPath(...segments: (string | number | undefined)[]) {
  return segments.filter(segment => segment !== undefined).join('/');
}
