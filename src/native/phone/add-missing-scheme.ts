/** Treats everything that isn't clearly a web, mail or phone link as a web address without a scheme. */
export function addMissingScheme(link: string) {
  return /^(https?|mailto|tel):/i.test(link) ? link : `http://${link}`;
}
