import { type Observable, share, tap } from 'rxjs';
import { type LoadedDateRange, isSamePeriod } from './events/loaded-date-range';

/** The request for the period that was wanted last. What becomes of one before it is of no interest any more. */
export class PeriodRequest {
  private wanted?: LoadedDateRange;
  private running?: Observable<unknown>;

  /** The period was asked for last, whatever has come of it. */
  isWanted(period: LoadedDateRange) {
    return !!this.wanted && isSamePeriod(period, this.wanted);
  }

  /** Whoever wants the same period meanwhile joins this one. */
  find(period: LoadedDateRange) {
    return this.isWanted(period) ? this.running : undefined;
  }

  want(period: LoadedDateRange) {
    this.wanted = period;
    this.running = undefined;
  }

  send(request: Observable<unknown>, onEnd: (hasFailed: boolean) => void) {
    const { wanted } = this;
    const end = (hasFailed: boolean) => {
      if (this.wanted !== wanted) return;
      this.running = undefined;
      onEnd(hasFailed);
    };
    this.running = request.pipe(tap({ complete: () => end(false), error: () => end(true) }), share());
    return this.running;
  }

  /** Its reply may lack something: nobody joins it any more. */
  forget() {
    this.running = undefined;
  }
}
