/** Adds "http://" to everything that isn't clearly a web, mail or phone link. */
export function addMissingScheme(link: string) {
  return /^(https?|mailto|tel):/i.test(link) ? link : `http://${link}`;
}
