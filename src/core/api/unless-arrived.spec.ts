import { HttpErrorResponse } from '@angular/common/http';
import { throwError } from 'rxjs';
import { unlessArrived } from './unless-arrived';

it.each([
  ['the server has refused', { status: 500 }, 0],
  ['the look fails too', { status: 0 }, 1],
])('lets a failure through, as it was, when %s', (_, fields, looks) => {
  const failure = new HttpErrorResponse(fields);
  const look = vi.fn(() => throwError(() => new HttpErrorResponse({ status: 403 })));
  const failed = vi.fn();
  throwError(() => failure)
    .pipe(unlessArrived(look))
    .subscribe({ error: failed });
  expect(failed).toHaveBeenCalledExactlyOnceWith(failure);
  expect(look).toHaveBeenCalledTimes(looks);
});
