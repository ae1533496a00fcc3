import { Injectable, inject } from '@angular/core';
import { OpenTeam } from './open-team';
import { ErrorHandlingApiService } from '~/core/api/error-handling-api.service';
import { listOf, unchanged } from '~/core/api/mapper';
import { ExternalLink } from '~/core/models/external-link';

@Injectable({ providedIn: 'root' })
export class ExternalLinksApiService extends ErrorHandlingApiService {
  private readonly openTeam = inject(OpenTeam);

  get() {
    return this.httpGet('ExternalLinks', listOf(ExternalLink));
  }

  save(links: ExternalLink[]) {
    return this.openTeam.sendTo(() => this.httpPost('ExternalLinks/Save', unchanged<ExternalLink[]>(), links));
  }
}
