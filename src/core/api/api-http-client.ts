import { HttpClient } from '@angular/common/http';
import { InjectionToken, inject } from '@angular/core';

/** Carries the API's requests. Phones provide one that leaves them to their own side. */
export const API_HTTP_CLIENT = new InjectionToken<HttpClient>('api-http-client', {
  providedIn: 'root',
  factory: () => inject(HttpClient),
});
