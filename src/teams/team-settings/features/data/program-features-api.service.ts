import { Injectable, inject } from '@angular/core';
import { ProgramFeaturesModel } from './program-features-model';
import { ErrorHandlingApiService } from '~/core/api/error-handling-api.service';
import { into } from '~/core/api/mapper';
import { OpenTeam } from '~/core/session/open-team';

@Injectable({ providedIn: 'root' })
export class ProgramFeaturesApiService extends ErrorHandlingApiService {
  private readonly openTeam = inject(OpenTeam);

  get() {
    return this.httpGet('ProgramFeatures', into(ProgramFeaturesModel));
  }

  update(model: ProgramFeaturesModel) {
    return this.openTeam.sendTo(() => this.httpPut('ProgramFeatures', into(ProgramFeaturesModel), model));
  }
}
