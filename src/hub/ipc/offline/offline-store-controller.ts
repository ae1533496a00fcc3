import type { OfflineDatabase } from './offline-database';
import type { OfflineRules } from './offline-rules';

/** Stands in for the server under one prefix of its paths. */
export class OfflineStoreController {
  constructor(
    private readonly database: OfflineDatabase,
    readonly urlPrefix: string,
    private readonly rules: OfflineRules,
  ) {}

  accepts(path: string) {
    const [address] = path.split('?');
    return address === this.urlPrefix || address.startsWith(`${this.urlPrefix}/`);
  }

  update(path: string, method: string, reply: unknown) {
    return this.ruleFor(path, method)?.write?.(this.database, reply);
  }

  answer(path: string, method: string, body: unknown) {
    const [address, query] = path.split('?');
    const id = Number(address.split('/').at(-1));
    return this.ruleFor(path, method)?.read?.(this.database, { id, query: new URLSearchParams(query), body });
  }

  private ruleFor(path: string, method: string) {
    const postfix = path === this.urlPrefix ? '/' : path.slice(this.urlPrefix.length).split('?')[0];
    return this.rules[`${method} ${postfix.replace(/\/\d+$/, '/:id')}`];
  }
}
