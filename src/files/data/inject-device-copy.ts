import { DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { finalize, from } from 'rxjs';
import { FileService } from '~/core/images/file.service';
import { DeviceFiles } from '~/native/device-files';

/** A phone's token is with its own side: what a player is refused, the device can still fetch. */
export function injectDeviceCopy() {
  const fileService = inject(FileService);
  const destroyRef = inject(DestroyRef);
  const address = signal<string | null>(null);
  const isAwaited = signal(false);
  let mayFetch = inject(DeviceFiles).keepsLocalCopies;

  /** Answers whether there is hope. A copy that doesn't play either isn't fetched again. */
  const fetch = (source: string, fail: (cause: unknown) => void) => {
    if (!mayFetch) return false;
    mayFetch = false;
    isAwaited.set(true);
    from(fileService.getFullSrc(source))
      .pipe(
        finalize(() => isAwaited.set(false)),
        takeUntilDestroyed(destroyRef),
      )
      .subscribe({
        next: copy => address.set(copy),
        error: failure => {
          mayFetch = true;
          fail(failure);
        },
      });
    return true;
  };
  return { address: address.asReadonly(), isAwaited: isAwaited.asReadonly(), fetch };
}
