import { HttpClient } from '@angular/common/http';
import { InjectionToken, inject } from '@angular/core';

/** Sends the requests to the API. The phone apps replace this HTTP client by one that uses native code. */
export const API_HTTP_CLIENT = new InjectionToken<HttpClient>('api-http-client', {
  providedIn: 'root',
  factory: () => inject(HttpClient),
});
