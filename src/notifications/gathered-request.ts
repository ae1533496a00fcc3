import { type Observable, from, lastValueFrom } from 'rxjs';

/** How long, in milliseconds, a request waits for others who want the same. */
const patience = 100;

/**
 * One request for everybody who asks at about the same time. Who asks while it is under way gets a newer answer, and
 * the older one is no longer used.
 */
export class GatheredRequest<Reply> {
  private next?: Promise<void>;
  private running?: Promise<unknown>;

  /** Completes when the answer has been used. */
  ask(send: () => Observable<Reply>, use: (reply: Reply) => void): Observable<void> {
    this.next ??= this.sendNext(send, use);
    return from(this.next);
  }

  private async sendNext(send: () => Observable<Reply>, use: (reply: Reply) => void) {
    await Promise.all([pause(), this.running?.catch(() => undefined)]);
    this.next = undefined;
    const running = lastValueFrom(send(), { defaultValue: null });
    this.running = running;
    const reply = await running;
    if (reply && !this.next) use(reply);
  }
}

function pause() {
  return new Promise(resolve => setTimeout(resolve, patience));
}
