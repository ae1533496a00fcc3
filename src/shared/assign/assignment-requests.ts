import type { Observable } from 'rxjs';
import { RequestQueue } from '~/core/api/request-queue';

/**
 * Loads and saves of whom records are for, one after the other for each record: a list is saved whole, from what is
 * stored, and a sheet shows what was saved last.
 */
export class AssignmentRequests {
  private readonly queues = new Map<number, RequestQueue>();

  add<Reply>(recordId: number, send: () => Observable<Reply>) {
    const queue = this.queues.get(recordId) ?? new RequestQueue(60_000);
    this.queues.set(recordId, queue);
    return queue.add(send);
  }
}
