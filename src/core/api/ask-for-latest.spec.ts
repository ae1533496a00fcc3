import { Subject } from 'rxjs';
import { askForLatest } from './ask-for-latest';

it('asks again until nothing has changed while the reply was on its way', () => {
  let held = ['Ada', 'Ben'];
  const requests: Subject<string[]>[] = [];
  const ask = () => {
    requests.push(new Subject());
    return requests.at(-1)!;
  };
  const next = vi.fn();
  askForLatest(() => held, ask).subscribe(next);
  held = ['Ben'];
  requests[0].next(['Ada', 'Ben']);
  expect(requests, 'before the first has ended').toHaveLength(1);
  requests[0].complete();
  expect(next).not.toHaveBeenCalled();
  requests[1].next(['Ben', 'Cleo']);
  requests[1].complete();
  expect(next).toHaveBeenCalledExactlyOnceWith(['Ben', 'Cleo']);
  expect(requests).toHaveLength(2);
});
