import { Subject } from 'rxjs';
import { dropReplyIfStale } from './drop-reply-if-stale';

it.each([
  ['the same record', 1, 1, true],
  ['another record', 1, 2, false],
  ['a record after none', null, 1, false],
  ['the same record and search', [1, 'a'], [1, 'a'], true],
  ['the same record with another search', [1, 'a'], [1, 'b'], false],
])(
  'the server’s reply is ignored if the user has selected another record in the meantime (%s)',
  (_, requested, current, isPassedOn) => {
    let selected = requested;
    const reply = new Subject<string>();
    const guarded = reply.pipe(dropReplyIfStale(() => selected));
    selected = current;
    const next = vi.fn();
    guarded.subscribe(next);
    reply.next('reply');
    expect(next).toHaveBeenCalledTimes(isPassedOn ? 1 : 0);
  },
);

it('a failed request reports its error even if another record was selected in the meantime', () => {
  let selected = 1;
  const reply = new Subject<string>();
  const error = vi.fn();
  reply.pipe(dropReplyIfStale(() => selected)).subscribe({ error });
  selected = 2;
  reply.error('refused');
  expect(error).toHaveBeenCalledWith('refused');
});
