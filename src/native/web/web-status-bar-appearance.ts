import { Injectable } from '@angular/core';
import { StatusBarAppearance } from '../status-bar-appearance';

@Injectable()
export class WebStatusBarAppearance extends StatusBarAppearance {
  apply() {}
}
