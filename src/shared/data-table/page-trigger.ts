/** So far before the end of the rows the next ones are asked for, in pixels. */
const lead = 100;

/** Tells when scrolling should read further rows: near their end, and only deeper than the last time. */
export class PageTrigger {
  private mark = 0;

  isReached(offset: number, bodyHeight: number, rowsHeight: number) {
    const isReached = offset > this.mark && offset + bodyHeight + lead >= rowsHeight;
    if (isReached) this.mark = offset;
    return isReached;
  }

  reset() {
    this.mark = 0;
  }
}
