import { HttpClient, provideHttpClient } from '@angular/common/http';
import { type EnvironmentProviders, type Provider, inject } from '@angular/core';
import { NativeHttpBackend } from './native-http-backend';
import { API_HTTP_CLIENT } from '~/core/api/api-http-client';

/** The page itself fetches only what is in the phone's package. */
export const phoneHttpProviders: (Provider | EnvironmentProviders)[] = [
  provideHttpClient(),
  NativeHttpBackend,
  { provide: API_HTTP_CLIENT, useFactory: () => new HttpClient(inject(NativeHttpBackend)) },
];
