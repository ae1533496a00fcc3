import { handleChatCall, isChatCall } from './offline-chat-handler';
import { type OfflineDatabase, allStores, openOfflineDatabase } from './offline-database';
import { offlineRules } from './offline-rules';
import { OfflineStoreController } from './offline-store-controller';
import { forgetEverything, forgetSession } from './stored-person';

/** What the desktop keeps of the signed-in person's data, for the time without a network. */
export class OfflineStore {
  private readonly controllers: OfflineStoreController[];
  private isClosed = false;

  static async open() {
    return new OfflineStore(await openOfflineDatabase());
  }

  private constructor(private readonly database: OfflineDatabase) {
    this.controllers = Object.entries(offlineRules).map(
      ([urlPrefix, rules]) => new OfflineStoreController(database, urlPrefix, rules),
    );
  }

  update(path: string, method: string, body: unknown, reply: unknown) {
    if (this.isClosed) return;
    try {
      return this.controllerOf(path).update(path, method, reply);
    } catch {
      const warning = 'The offline data was NOT UPDATED because a suitable controller was not found.';
      return console.warn(warning, method, path, body, reply);
    }
  }

  answer(path: string, method: string, body: unknown) {
    try {
      return this.controllerOf(path).answer(path, method, body);
    } catch {
      const warning = 'The offline data was NOT SENT because a suitable controller was not found.';
      return console.warn(warning, method, path, body);
    }
  }

  handleHubAction(method: string, args: unknown) {
    if (this.isClosed) return;
    if (isChatCall(method)) return handleChatCall(this.database, method, args);
    return console.warn('The hub action was NOT HANDLED because a suitable handler was not found.', method);
  }

  forgetSession() {
    return forgetSession(this.database);
  }

  /** What still arrives belongs to nobody who may read it here. */
  forgetPerson() {
    this.isClosed = true;
    return forgetEverything(this.database);
  }

  /** Transactions over the same stores end in the order in which they began. */
  whenSaved() {
    return this.database.transaction(allStores, 'readwrite').done;
  }

  private controllerOf(path: string) {
    const controller = this.controllers.find(controller => controller.accepts(path));
    if (!controller) throw new Error(`Nothing is kept of ${path}`);
    return controller;
  }
}
