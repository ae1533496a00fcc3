export class CounterHelper {
  /** Nothing below one; above `max`, that number and a plus sign. */
  static getCount(count?: number | null, max = 99) {
    if (!count || count < 1) return null;
    return count > max ? `${max}+` : String(count);
  }
}
