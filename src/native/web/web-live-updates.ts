import { Injectable } from '@angular/core';
import { of } from 'rxjs';
import { LiveUpdates } from '../live-updates';

@Injectable()
export class WebLiveUpdates extends LiveUpdates {
  start() {
    return of(null);
  }
}
