import { Injectable, inject } from '@angular/core';
import { ErrorHandlingApiService } from '~/core/api/error-handling-api.service';
import { into } from '~/core/api/mapper';
import { JoinCode } from '~/core/models/join-code';
import { OpenTeam } from '~/core/session/open-team';

/** The current team's own code. */
@Injectable({ providedIn: 'root' })
export class JoinCodeApiService extends ErrorHandlingApiService {
  private readonly openTeam = inject(OpenTeam);

  create() {
    return this.openTeam.sendTo(() => this.httpPost('JoinCode/Create', into(JoinCode)));
  }

  generateNew(code: JoinCode) {
    return this.openTeam.sendTo(() => this.httpPost('JoinCode/GenerateNewCode', into(JoinCode), code));
  }

  get() {
    return this.httpGet<JoinCode | null>('JoinCode/GetProgramJoinCode', into(JoinCode));
  }

  update(code: JoinCode) {
    return this.openTeam.sendTo(() => this.httpPut('JoinCode/Update', into(JoinCode), code));
  }
}
