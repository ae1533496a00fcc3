import { HttpClient, provideHttpClient } from '@angular/common/http';
import { type EnvironmentProviders, type Provider, inject } from '@angular/core';
import { NativeHttpBackend } from './native-http-backend';
import { API_HTTP_CLIENT } from '~/core/api/api-http-client';

/**
 * In phone apps, requests to the API go through the phone's native side. Angular's normal `HttpClient` remains
 * available for other requests, for example to the GIF service.
 */
export const phoneHttpProviders: (Provider | EnvironmentProviders)[] = [
  provideHttpClient(),
  NativeHttpBackend,
  { provide: API_HTTP_CLIENT, useFactory: () => new HttpClient(inject(NativeHttpBackend)) },
];
