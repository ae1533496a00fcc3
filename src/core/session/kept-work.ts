import { parseJson } from '~/core/helpers/parse-json';

export interface WorkPlace {
  teamId: number | null;
  /** Unique within its team, as 'quizzes/601'. */
  place: string;
}

const prefix = 'keptWork';
const ownerKey = `${prefix}Of`;
const uploadsKey = `${prefix}LacksUploads`;
const keyOf = ({ teamId, place }: WorkPlace) => `${prefix}/${teamId}/${place}`;

const keys = () => Object.keys(sessionStorage).filter(key => key.startsWith(`${prefix}/`));
const sent = new Set<string>();

/** Unsaved work whose page is gone. The tab holds it for one person, and after their log-off for nobody. */
export const KeptWork = {
  openFor(personId: number) {
    sessionStorage.removeItem(uploadsKey);
    if (sessionStorage.getItem(ownerKey) === `${personId}`) return;
    const former = Object.keys(sessionStorage).filter(key => key.startsWith(prefix));
    former.forEach(key => sessionStorage.removeItem(key));
    store(ownerKey, `${personId}`);
  },

  isThere() {
    return keys().length > 0;
  },

  /** Some of it isn't on its way to the server. */
  isUnsent() {
    return keys().some(key => !sent.has(key));
  },

  /** Files can't wait in the tab: whoever signs in next is told that their upload has ended with the session. */
  loseUploads() {
    if (sessionStorage.getItem(ownerKey) !== null) store(uploadsKey, 'true');
  },

  lacksUploads() {
    return sessionStorage.getItem(uploadsKey) !== null;
  },

  /** Answers whether it is safe there. */
  put(place: WorkPlace, work: unknown, isSent = false) {
    sent[isSent ? 'add' : 'delete'](keyOf(place));
    return sessionStorage.getItem(ownerKey) !== null && store(keyOf(place), JSON.stringify(work));
  },

  holds(place: WorkPlace) {
    return sessionStorage.getItem(keyOf(place)) !== null;
  },

  take<Work>(place: WorkPlace) {
    const work = parseJson<Work>(sessionStorage.getItem(keyOf(place)));
    this.remove(place);
    return work;
  },

  remove(place: WorkPlace) {
    sessionStorage.removeItem(keyOf(place));
  },
};

/** The tab may have no room left. */
function store(key: string, text: string) {
  try {
    sessionStorage.setItem(key, text);
    return true;
  } catch {
    return false;
  }
}
