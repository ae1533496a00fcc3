import { HttpClient } from '@angular/common/http';
import { inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';

/** For benches that ask the server for something: true once it answers them. */
export function signInAsCoach() {
  const credentials = { userName: 'coach', password: 'demo' };
  return toSignal(
    inject(HttpClient)
      .post('/api/Authorization/Login', credentials)
      .pipe(map(() => true)),
  );
}
