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

  add(location: string, isReplacement = false) {
    const locations = this.read();
    if (isReplacement) locations.pop();
    if (location !== locations.at(-1)) locations.push(location);
    sessionStorage.setItem(key, JSON.stringify([this.session(), ...locations.slice(-longest)]));
  }

  private read() {
    const [session, ...locations] = parseJson<string[]>(sessionStorage.getItem(key)) ?? [];
    return session === this.session() ? locations : [start];
  }
}
