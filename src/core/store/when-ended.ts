import { type MonoTypeOperatorFunction, tap } from 'rxjs';

/** Like `finalize`, but ahead of the subscribers: whoever waits for an action finds its flags cleared already. */
export function whenEnded<Value>(end: () => void): MonoTypeOperatorFunction<Value> {
  return tap({ complete: end, error: end, unsubscribe: end });
}
