const start = '/zel/dashboard';

/** The way back of the phone's own button. */
export class LocationHistory {
  private locations = [start];

  add(location: string) {
    if (location !== this.locations.at(-1)) this.locations.push(location);
  }

  /** Leaves the open page and answers with the one before it, if there is one. */
  back() {
    this.locations.pop();
    return this.locations.at(-1);
  }
}
