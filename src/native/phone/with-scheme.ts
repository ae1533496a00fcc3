/** Whatever isn't plainly a web, mail or phone address is taken for a web address without its beginning. */
export function withScheme(link: string) {
  return /^(https?|mailto|tel):/i.test(link) ? link : `http://${link}`;
}
