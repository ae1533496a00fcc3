/** In milliseconds. */
const crossingTime = 300;
/** In pixels a frame: the last position of a large board is seconds away. */
const fastest = 18;

/** Rolls a list under somebody who is held at its edge: not while they may only be crossing it, then ever faster. */
export class EdgeRoll {
  private since = 0;
  private last = 0;

  /** Pixels for this frame. It is asked for in each one that somebody is at an edge, and in no other. */
  next(now = performance.now()) {
    if (now - this.last > crossingTime) this.since = now;
    this.last = now;
    return Math.min(fastest, Math.max(0, now - this.since - crossingTime) / 100);
  }
}
