import { DestroyRef, inject } from '@angular/core';
import { Failures } from '~/core/api/failures';

/**
 * Gives the function that fetches a screen's code and opens it. It answers with nothing when the code didn't arrive,
 * or not until the caller was gone. A second click while the code is on its way opens no second screen.
 */
export function injectOpener<Code, Data, Answer>(
  load: () => Promise<Code>,
  show: (code: Code, data: Data) => Answer | Promise<Answer>,
) {
  const failures = inject(Failures);
  const caller = inject(DestroyRef);
  let isOpening = false;

  return async (data: Data) => {
    if (isOpening) return undefined;
    isOpening = true;
    const code = await load().catch(failure => failures.tell(failure));
    isOpening = false;
    return code && !caller.destroyed ? show(code, data) : undefined;
  };
}
