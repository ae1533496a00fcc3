/** Joins the segments of a URL path. Undefined segments are left out. */
export function joinPathSegments(...segments: (string | number | undefined)[]) {
  return segments.filter(segment => segment !== undefined).join('/');
}
