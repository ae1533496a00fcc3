import { inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { PendingSaves } from '~/core/api/pending-saves';
import { RequestQueue } from '~/core/api/request-queue';

/**
 * Loads and saves of whom records are for, one after the other for each record: a list is saved whole, from what is
 * stored, and a sheet shows what was saved last. To be made where services are injected.
 */
export class AssignmentRequests {
  private readonly saves = inject(PendingSaves);
  private readonly queues = new Map<number, RequestQueue>();

  load<Reply>(recordId: number, send: () => Observable<Reply>) {
    return this.queueOf(recordId).add(send);
  }

  /** `send` reads what is stored, and changes that. */
  save<Reply>(recordId: number, send: () => Observable<Reply>) {
    return this.queueOf(recordId).add(send, save => this.saves.count(save));
  }

  private queueOf(recordId: number) {
    const queue = this.queues.get(recordId) ?? new RequestQueue();
    this.queues.set(recordId, queue);
    return queue;
  }
}
