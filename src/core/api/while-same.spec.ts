import { Subject } from 'rxjs';
import { whileSame } from './while-same';

it.each([
  [1, 1, true],
  [1, 2, false],
  [null, 1, false],
  [[1, 'a'], [1, 'a'], true],
  [[1, 'a'], [1, 'b'], false],
])('asked for %j, with %j open: the reply counts, %s', (asked, open, counts) => {
  let key = asked;
  const reply = new Subject<string>();
  const guarded = reply.pipe(whileSame(() => key));
  key = open;
  const next = vi.fn();
  guarded.subscribe(next);
  reply.next('reply');
  expect(next).toHaveBeenCalledTimes(counts ? 1 : 0);
});

it('never makes a success of a late failure', () => {
  let key = 1;
  const reply = new Subject<string>();
  const error = vi.fn();
  reply.pipe(whileSame(() => key)).subscribe({ error });
  key = 2;
  reply.error('refused');
  expect(error).toHaveBeenCalledWith('refused');
});
