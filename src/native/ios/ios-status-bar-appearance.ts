import { Injectable } from '@angular/core';
import { PhoneStatusBarAppearance } from '../phone/phone-status-bar-appearance';

@Injectable()
export class IosStatusBarAppearance extends PhoneStatusBarAppearance {
  protected override readonly backgroundColor = '#3fcf00';
}
