import { Injectable } from '@angular/core';
import { EMPTY } from 'rxjs';
import { PushOpens } from '../push-opens';

@Injectable()
export class WebPushOpens extends PushOpens {
  opened() {
    return EMPTY;
  }
}
