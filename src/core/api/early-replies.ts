interface EarlyReply {
  reply: Promise<{ status: number; body: unknown } | null>;
  /** When it came; until then it can't be out of date. */
  since?: number;
}

declare global {
  /** By address. The page's head fills it, and the client takes from it. */
  var earlyReplies: Map<string, EarlyReply> | undefined;
}

/** Milliseconds after which a reply that nobody has asked for is too old to show. */
const patience = 3_000;

/** Asks for what the page is about to need, before there is anybody to need it. */
export function askEarly(url: string, options?: RequestInit) {
  const early: EarlyReply = {
    reply: ask(url, options)
      .catch(() => null)
      .finally(() => (early.since = performance.now())),
  };
  (globalThis.earlyReplies ??= new Map()).set(url, early);
}

/** The first who needs a reply gets it, and nobody else. It is null when it has failed: then it is worth another try. */
export function takeEarly(url: string) {
  const early = globalThis.earlyReplies?.get(url);
  globalThis.earlyReplies?.delete(url);
  const isOld = !!early?.since && performance.now() - early.since > patience;
  return isOld ? undefined : early?.reply;
}

/** For whatever may change something on the server. */
export function dropEarlyReplies() {
  globalThis.earlyReplies?.clear();
}

async function ask(url: string, options?: RequestInit) {
  const reply = await fetch(url, options);
  if (!reply.ok) return null;
  const text = await reply.text();
  return { status: reply.status, body: text ? JSON.parse(text) : null };
}
