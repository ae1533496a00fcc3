import { Injectable, inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { LoadListTimeZones } from '~/core/session/time-zones.actions';

@Injectable({ providedIn: 'root' })
export class TimeZonesResolver {
  private readonly store = inject(Store);

  resolve() {
    return this.store.dispatch(new LoadListTimeZones());
  }
}
