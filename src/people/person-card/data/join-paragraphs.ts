/** Joins two versions of a text, each paragraph in its place: one that both have changed is there twice. */
export function joinParagraphs(own: string[], former: string[], theirs: string[]) {
  const [ownPlaces, theirPlaces] = [own, theirs].map(paragraphs => placesOf(paragraphs, former));
  return placesOf(former, former).flatMap((place, index) => joinPlace(ownPlaces[index], place, theirPlaces[index]));
}

function joinPlace(own: string[], former: string[], theirs: string[]) {
  if (own.join() === former.join()) return theirs;
  if (theirs.join() === former.join()) return own;
  // What both begin with, such as all that a save without a reply has stored, is there once.
  const start = theirs.findIndex((paragraph, index) => paragraph !== own[index]);
  return start < 0 ? own : [...own, ...theirs.slice(start)];
}

/** What now stands before each of the former paragraphs, what in its stead, and last what comes after them all. */
function placesOf(paragraphs: string[], former: string[]) {
  const common = countCommon(paragraphs, former);
  const places: string[][] = [[]];
  let [now, then] = [0, 0];
  while (now < paragraphs.length && then < former.length) {
    const count = common[now][then];
    const isThere = paragraphs[now] === former[then] || common[now + 1][then + 1] === count;
    if (!isThere && common[now + 1][then] === count) {
      places.at(-1)!.push(paragraphs[now++]);
      continue;
    }
    places.push(isThere ? [paragraphs[now++]] : [], []);
    then++;
  }
  places.at(-1)!.push(...paragraphs.slice(now));
  return [...places, ...former.slice(then).flatMap(() => [[], []])];
}

/** How many paragraphs both have in common from each pair of places on, in the same order. */
function countCommon(some: string[], others: string[]) {
  const counts = [...some, ''].map(() => [...others, ''].map(() => 0));
  for (let i = some.length - 1; i >= 0; i--) {
    for (let j = others.length - 1; j >= 0; j--) {
      counts[i][j] = some[i] === others[j] ? counts[i + 1][j + 1] + 1 : Math.max(counts[i + 1][j], counts[i][j + 1]);
    }
  }
  return counts;
}
