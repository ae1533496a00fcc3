import { remember } from '~/core/build/remember';
import { parseJson } from '~/core/helpers/parse-json';

const start = '/zel/dashboard';
const key = 'locationHistory';
const longest = 50;

/** The way back of the phone's own button. It outlives a page load, as for a tapped push, but no change of team. */
export class LocationHistory {
  /** Names the person and the team. */
  constructor(private readonly session: () => string) {}

  static forget() {
    sessionStorage.removeItem(key);
  }

  /** The page before the open one, if there is one. */
  get previous() {
    return this.read().at(-2);
  }

  /** The last ones that it takes the place of: after a step back two, as the page there may have led elsewhere. */
  add(location: string, replaced = 0) {
    const locations = this.read();
    locations.splice(Math.max(locations.length - replaced, 0));
    if (location !== locations.at(-1)) locations.push(location);
    remember(key, JSON.stringify([this.session(), ...locations.slice(-longest)]), sessionStorage);
  }

  private read() {
    const [session, ...locations] = parseJson<string[]>(sessionStorage.getItem(key)) ?? [];
    return session === this.session() ? locations : [start];
  }
}
