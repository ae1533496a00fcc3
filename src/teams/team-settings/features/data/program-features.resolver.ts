import { Injectable, inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { LoadProgramFeaturesModel } from './program-features.actions';
import { GetExternalLinks } from '~/core/session/external-links.actions';

@Injectable({ providedIn: 'root' })
export class ProgramFeaturesResolver {
  private readonly store = inject(Store);

  resolve() {
    return this.store.dispatch([new LoadProgramFeaturesModel(), new GetExternalLinks()]);
  }
}
