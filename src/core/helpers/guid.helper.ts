export class GuidHelper {
  /** Returns 32 random hexadecimal digits, grouped like a GUID. */
  static getNew() {
    const digits = Array.from(crypto.getRandomValues(new Uint16Array(8)), toFourHexDigits).join('');
    return [0, 8, 12, 16, 20].map((start, i, starts) => digits.slice(start, starts[i + 1])).join('-');
  }
}

function toFourHexDigits(number: number) {
  return number.toString(16).padStart(4, '0');
}
