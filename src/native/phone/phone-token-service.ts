import { Injectable, inject } from '@angular/core';
import { QvUtils } from '../plugins/qv-utils';
import { TokenService } from '../token-service';

@Injectable()
export class PhoneTokenService extends TokenService {
  private readonly utils = inject(QvUtils);

  getToken() {
    return this.utils.getToken();
  }

  baseUrl() {
    return this.utils.baseUrl();
  }
}
