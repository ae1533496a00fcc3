/** Builds what a call carries: lists in lists become one list, a single record stays single. */
export function build(value: any, make: (item: any) => unknown) {
  return Array.isArray(value) ? value.flat().map(item => make(item)) : value && make(value);
}
