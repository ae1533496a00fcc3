import { remember } from '~/core/build/remember';
import { followServerClock } from '~/core/server-clock';

interface EarlyReply {
  reply: Promise<{ status: number; statusText: string; body: unknown } | null>;
  /** When it came; until then it can't be out of date. */
  since?: number;
  /** Whom the server answered. */
  session: string | null;
}

declare global {
  /** By address. The page's head fills it, and the client takes from it. */
  var earlyReplies: Map<string, EarlyReply> | undefined;
}

/** Milliseconds after which a reply that nobody has asked for is too old to show. */
const patience = 3_000;
const sessionKey = 'orvane_session';

/** Asks for what the page is about to need, before there is anybody to need it. */
export function askEarly(url: string) {
  const early: EarlyReply = {
    reply: ask(url)
      .catch(() => null)
      .finally(() => (early.since = performance.now())),
    session: localStorage.getItem(sessionKey),
  };
  (globalThis.earlyReplies ??= new Map()).set(url, early);
}

/** The first who needs a reply gets it, and nobody else. It is null when it can't be used: then it is worth another try. */
export function takeEarly(url: string) {
  const early = globalThis.earlyReplies?.get(url);
  globalThis.earlyReplies?.delete(url);
  if (!early || isOutdated(early)) return;
  return early.reply.then(reply => (isOutdated(early) ? null : reply));
}

/** Whether all that the page needs first has come before the page. */
export function haveEarlyRepliesCome() {
  const early = [...(globalThis.earlyReplies?.values() ?? [])];
  return early.length > 0 && early.every(reply => reply.since && !isOutdated(reply));
}

/** For whatever may change something on the server. */
export function dropEarlyReplies() {
  globalThis.earlyReplies?.clear();
}

/**
 * Tells all open windows for which person and team the server answers from now on. What another window has asked for
 * before is of no use to it any more.
 */
export function keepSession(session: string | null) {
  if (session) remember(sessionKey, session);
  else localStorage.removeItem(sessionKey);
}

function isOutdated({ since, session }: EarlyReply) {
  const isOld = !!since && performance.now() - since > patience;
  return isOld || session !== localStorage.getItem(sessionKey);
}

async function ask(url: string) {
  const sent = Date.now();
  // What the browser has kept may be of another person, or of another version.
  const reply = await fetch(url, { cache: 'no-cache' });
  // Files may have waited on the way, with the time of then.
  if (url.includes('/api/')) followServerClock(reply.headers.get('Date'), sent);
  const { status, statusText } = reply;
  const text = await reply.text();
  return { status, statusText, body: text ? JSON.parse(text) : null };
}
