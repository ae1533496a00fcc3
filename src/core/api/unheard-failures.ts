import { HttpErrorResponse } from '@angular/common/http';
import { ErrorHandler, inject, makeEnvironmentProviders, provideEnvironmentInitializer } from '@angular/core';
import { NgxsUnhandledErrorHandler } from '@ngxs/store';
import { config } from 'rxjs';

let isInstalled = false;

/**
 * A failed request is no fault of the client: nobody has to catch it, in an action or in a subscription.
 * Whatever else is thrown is still reported.
 */
export function provideUnheardFailures() {
  return makeEnvironmentProviders([
    { provide: NgxsUnhandledErrorHandler, useFactory: spareActions },
    provideEnvironmentInitializer(spareSubscriptions),
  ]);
}

function spareActions() {
  const errors = inject(ErrorHandler);
  return { handleError: exceptRequests(error => errors.handleError(error)) };
}

function spareSubscriptions() {
  if (isInstalled) return;
  isInstalled = true;
  config.onUnhandledError = exceptRequests(config.onUnhandledError ?? rethrow);
}

function exceptRequests(report: (error: unknown) => void) {
  return (error: unknown) => {
    if (!(error instanceof HttpErrorResponse)) report(error);
  };
}

function rethrow(error: unknown) {
  throw error;
}
