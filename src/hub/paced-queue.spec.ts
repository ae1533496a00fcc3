import { PacedQueue } from './paced-queue';

describe('PacedQueue', () => {
  afterEach(() => vi.restoreAllMocks());

  it('runs a single task at once', () => {
    const task = vi.fn();
    new PacedQueue().add(task);
    expect(task).toHaveBeenCalled();
  });

  it('keeps the order of a burst and gives the browser its turn every few milliseconds', async () => {
    let time = 0;
    vi.spyOn(performance, 'now').mockImplementation(() => time);
    const queue = new PacedQueue();
    const done: number[] = [];
    const stretches = [0];
    const task = (index: number) => () => {
      time += 1;
      done.push(index);
      if (!stretches.at(-1)) queueMicrotask(() => stretches.push(0));
      stretches[stretches.length - 1] += 1;
    };

    for (let index = 0; index < 100; index++) queue.add(task(index));
    await vi.waitFor(() => expect(done).toHaveLength(100));

    expect(done).toEqual(done.toSorted((a, b) => a - b));
    expect(Math.max(...stretches)).toBe(8);
  });

  it('lets a task finish before the one that it adds', async () => {
    const queue = new PacedQueue();
    const steps: string[] = [];
    queue.add(() => {
      queue.add(() => steps.push('added'));
      steps.push('first');
    });
    await vi.waitFor(() => expect(steps).toEqual(['first', 'added']));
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
