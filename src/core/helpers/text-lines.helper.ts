export class TextLinesHelper {
  /**
   * Splits a text at the last space that leaves the first line short enough. The second line begins with this space.
   */
  static getTextLines(text: string, maximum: number): [firstLine: string, secondLine: string] {
    const blank = text.length > maximum ? text.lastIndexOf(' ', maximum - 1) : -1;
    const end = blank > 0 ? blank : maximum;
    return [text.slice(0, end), text.slice(end)];
  }
}
