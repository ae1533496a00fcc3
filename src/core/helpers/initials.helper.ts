export class InitialsHelper {
  /** Up to two letters that stand for a name. Only blanks part its words. */
  static getLetters(name: string | null | undefined): string {
    const [first = '', second] = (name ?? '').trim().split(/ +/);
    // Spread, since a letter can be more than one character long.
    return second ? [...first][0] + [...second][0] : [...first].slice(0, 2).join('');
  }
}
