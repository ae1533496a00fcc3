// Which files a name on the command line of "npm test" means.
import { existsSync, statSync } from 'node:fs';
import { join, relative, resolve, sep } from 'node:path';
import { filesIn, root } from './tools.mjs';

/** A room is a folder of the same name in each of these. */
const homes = ['src', 'server/specs', 'e2e'];

/** The files of a room, or of a folder or file below one, or at a path from the checkout's root. */
export function filesNamed(name) {
  const path = fromRoot(resolve(root, name));
  const isWholePath = /^(src|server|e2e|scripts|docs)(\/|$)/.test(path);
  const places = isWholePath ? [path] : homes.map(home => `${home}/${path}`);
  const files = places
    .map(place => join(root, place))
    .flatMap(withItsSpec)
    .flatMap(filesIn);
  return [...new Set(files.map(fromRoot))];
}

/** "rules", "rules.ts" and "rules.spec.ts" all mean the file with its spec. */
function withItsSpec(path) {
  if (existsSync(path) && statSync(path).isDirectory()) return [path];
  const stem = path.replace(/(\.spec)?(\.ts)?$/, '');
  if (path !== stem && !existsSync(path)) return [];
  return [path, `${stem}.ts`, `${stem}.spec.ts`];
}

function fromRoot(path) {
  return relative(root, path).replaceAll(sep, '/');
}
