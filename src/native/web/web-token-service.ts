import { Injectable } from '@angular/core';
import { TokenService } from '../token-service';

@Injectable()
export class WebTokenService extends TokenService {
  getToken(): Promise<string> {
    return Promise.reject(new Error('The web app has no phone app to ask for the token'));
  }

  baseUrl(): Promise<string> {
    return Promise.reject(new Error('The web app has no phone app to ask for the server address'));
  }
}
