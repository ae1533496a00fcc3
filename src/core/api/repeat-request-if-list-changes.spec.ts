import { Subject } from 'rxjs';
import { repeatRequestIfListChanges } from './repeat-request-if-list-changes';

it('a list is requested again if it has changed in the client during the request', () => {
  let cached = ['Ada', 'Ben'];
  const requests: Subject<string[]>[] = [];
  const sendRequest = () => {
    requests.push(new Subject());
    return requests.at(-1)!;
  };
  const next = vi.fn();
  repeatRequestIfListChanges(() => cached, sendRequest).subscribe(next);
  cached = ['Ben'];
  requests[0].next(['Ada', 'Ben']);
  expect(requests, 'before the first request has ended').toHaveLength(1);
  requests[0].complete();
  expect(next).not.toHaveBeenCalled();
  requests[1].next(['Ben', 'Cleo']);
  requests[1].complete();
  expect(next).toHaveBeenCalledExactlyOnceWith(['Ben', 'Cleo']);
  expect(requests).toHaveLength(2);
});
