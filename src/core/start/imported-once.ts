import { type Type, inject } from '@angular/core';

/** Called by the constructor of a module whose slices and services may exist only once. */
export function assertImportedOnce(module: Type<unknown>, name: string) {
  if (inject(module, { optional: true, skipSelf: true })) {
    throw new Error(`${name} is already loaded. Import it in the AppModule only`);
  }
}
