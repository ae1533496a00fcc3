// Chooses which files of a build are joined: small ones that much the same pages need become one, as long as what pages
// then fetch in vain weighs less than the requests that they are spared.

/** What a page may fetch in vain for one request less; in bytes, before packing. */
const worthOfRequest = 60000;

/** An export of the file that holds the first page. */
const firstPage = 'LoginModule';

/** Takes what rolldown knows of each file, and answers with lists of their ids. */
export function groupFiles(files) {
  const groups = readGroups(files);
  const main = groups.get(files.find(({ isEntry }) => isEntry).id);
  const first = groups.get(files.find(({ exports }) => exports.includes(firstPage))?.id);
  if (!first) throw new Error(`No file of the build exports ${firstPage}, by which the first page is known.`);

  const left = new Set(groups.values());
  const pages = new Set(files.flatMap(file => file.dynamicallyImportedIds.map(id => groups.get(id))));
  const start = needsOf(main);
  const firstScreen = without(needsOf(first), start);
  // The first download holds nothing in vain.
  joinAll(without(start, [main]), left);
  joinAll(firstScreen, left);
  // Whatever opens later finds the start in place.
  for (const group of start) group.size = 0;
  for (const page of pages) for (const group of needsOf(page)) group.pages.add(page);
  // A page's own file stays as it is: were they joined too, the chat would come in more files.
  joinShared(without(left, [...start, ...firstScreen, ...pages]), left);
  return [...left].map(({ ids }) => ids);
}

/** A group is files that come as one: at first each is alone. Its pages are those that need it. */
function readGroups(files) {
  const groups = new Map(
    files.map(({ id, code }) => [id, { ids: [id], size: code.length, imports: new Set(), pages: new Set() }]),
  );
  for (const { id, importedIds } of files) importedIds.forEach(name => groups.get(id).imports.add(groups.get(name)));
  return groups;
}

/** Begins with the smallest, and ends when no two are worth it. */
function joinShared(shared, left) {
  const waiting = new Set(shared);
  while (waiting.size) {
    const smallest = [...waiting].reduce((least, group) => (group.size < least.size ? group : least));
    waiting.delete(smallest);
    const partner = findPartner(
      smallest,
      shared.filter(group => left.has(group)),
    );
    if (!partner) continue;
    join(smallest, partner, left);
    waiting.add(partner);
  }
}

function findPartner(group, others) {
  let partner;
  let most = 0;
  for (const other of others) {
    const gain = other === group ? 0 : gainOf(group, other);
    if (gain > most && !isBetween(group, other) && !isBetween(other, group)) [partner, most] = [other, gain];
  }
  return partner;
}

/** What joining two groups saves, in bytes over all pages. */
function gainOf(one, other) {
  const [onlyOne, onlyOther] = [without(one.pages, other.pages), without(other.pages, one.pages)];
  const sparedRequests = one.pages.size - onlyOne.length;
  if (!sparedRequests) return 0;
  const [needsOfOne, needsOfOther] = [needsOf(one), needsOf(other)];
  const inVain =
    onlyOne.length * sizeOf(without(needsOfOther, needsOfOne)) +
    onlyOther.length * sizeOf(without(needsOfOne, needsOfOther));
  return sparedRequests * worthOfRequest - inVain;
}

/** Whether a third group needs the second and is needed by the first: joined, they would wait for each other. */
function isBetween(first, second) {
  return [...first.imports].some(third => third !== second && needsOf(third).has(second));
}

function joinAll([partner, ...groups], left) {
  groups.forEach(group => join(group, partner, left));
}

function join(group, partner, left) {
  left.delete(group);
  partner.ids.push(...group.ids);
  partner.size += group.size;
  group.imports.forEach(needed => partner.imports.add(needed));
  for (const { imports } of left) if (imports.delete(group)) imports.add(partner);
  partner.imports.delete(partner);
  for (const needed of needsOf(partner)) for (const page of [...partner.pages, ...group.pages]) needed.pages.add(page);
}

/** The group itself, and all that comes with it. */
function needsOf(group, found = new Set()) {
  if (found.has(group)) return found;
  found.add(group);
  group.imports.forEach(needed => needsOf(needed, found));
  return found;
}

function without(groups, others) {
  const left = new Set(groups);
  others.forEach(other => left.delete(other));
  return [...left];
}

function sizeOf(groups) {
  return groups.reduce((sum, { size }) => sum + size, 0);
}
