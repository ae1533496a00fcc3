/** How long, in milliseconds, tasks may run before the browser gets its turn. */
const slice = 8;

/** Runs tasks in the order in which they come: at once while they are few, with breaks when they pile up. */
export class PacedQueue {
  private readonly tasks: (() => void)[] = [];
  private readonly breaks = new MessageChannel();
  private isBreakAhead = false;
  private sliceEnd = 0;

  constructor() {
    this.breaks.port1.onmessage = () => {
      this.isBreakAhead = false;
      if (this.tasks.length) this.work();
    };
  }

  add(task: () => void) {
    this.tasks.push(task);
    if (this.tasks.length === 1 && (!this.isBreakAhead || this.hasTime())) this.work();
  }

  private work() {
    if (!this.isBreakAhead) this.startSlice();
    do this.runFirst();
    while (this.tasks.length && this.hasTime());
  }

  private startSlice() {
    this.sliceEnd = performance.now() + slice;
    this.isBreakAhead = true;
    this.breaks.port2.postMessage(null);
  }

  private hasTime() {
    return performance.now() < this.sliceEnd;
  }

  /** The task stays in the list while it runs, so that whatever it adds waits for its end. */
  private runFirst() {
    try {
      this.tasks[0]();
    } finally {
      this.tasks.shift();
    }
  }
}
