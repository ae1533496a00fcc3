import { PacedQueue } from './paced-queue';

describe('PacedQueue', () => {
  it('runs a single task at once', () => {
    const task = vi.fn();
    new PacedQueue().add(task);
    expect(task).toHaveBeenCalled();
  });

  it('keeps the order of a burst and never holds the browser up for long', async () => {
    const queue = new PacedQueue();
    const done: number[] = [];
    const stretches = [0];
    const work = (index: number) => () => {
      const start = performance.now();
      while (performance.now() < start + 0.5);
      done.push(index);
      if (!stretches.at(-1)) queueMicrotask(() => stretches.push(0));
      stretches[stretches.length - 1] += performance.now() - start;
    };

    for (let index = 0; index < 200; index++) queue.add(work(index));
    await vi.waitFor(() => expect(done).toHaveLength(200));

    expect(done).toEqual(done.toSorted((a, b) => a - b));
    expect(Math.max(...stretches)).toBeLessThan(30);
  });

  it('lets a task finish before the one that it adds', () => {
    const queue = new PacedQueue();
    const steps: string[] = [];
    queue.add(() => {
      queue.add(() => steps.push('added'));
      steps.push('first');
    });
    expect(steps).toEqual(['first', 'added']);
  });

  it('goes on after a task that fails', async () => {
    const queue = new PacedQueue();
    const next = vi.fn();
    expect(() =>
      queue.add(() => {
        queue.add(next);
        throw new Error('broken');
      }),
    ).toThrow('broken');
    await vi.waitFor(() => expect(next).toHaveBeenCalled());
  });
});
