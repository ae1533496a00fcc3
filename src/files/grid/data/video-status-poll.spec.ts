import type { Store } from '@ngxs/store';
import { throwError } from 'rxjs';
import { pollVideoStatus } from './video-status-poll';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it.each([
  ['goes on after a lost request', { files: [{ id: 7 }] }, 0, 3],
  ['asks after a video that was just uploaded', { files: [], last: [{ id: 7 }] }, 500, 3],
  ['ends with the session', { files: [{ id: 7 }] }, 401, 1],
  ['ends when the video is gone', { files: [{ id: 7 }] }, 404, 1],
  ['asks nothing about a video that the library doesn’t list', undefined, 0, 0],
])('%s', (_, listing, status, requests) => {
  const dispatch = vi.fn(() => throwError(() => ({ status })));
  const poll = pollVideoStatus({ selectSnapshot: () => listing, dispatch } as unknown as Store, 7).subscribe();
  vi.advanceTimersByTime(10_000);
  poll.unsubscribe();
  expect(dispatch).toHaveBeenCalledTimes(requests);
});
