const start = '/zel/dashboard';

/** The way back of the phone's own button. */
export class LocationHistory {
  private locations = [start];

  /** The page before the open one, if there is one. */
  get previous() {
    return this.locations.at(-2);
  }

  add(location: string, isReplacement = false) {
    if (isReplacement) this.locations.pop();
    if (location !== this.locations.at(-1)) this.locations.push(location);
  }
}
