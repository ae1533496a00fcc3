import { Injectable, inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { FetchGlobalConfiguration } from './global-configuration.actions';

@Injectable({ providedIn: 'root' })
export class ConfigurationResolver {
  private readonly store = inject(Store);

  resolve() {
    return this.store.dispatch(new FetchGlobalConfiguration());
  }
}
