import { InjectionToken } from '@angular/core';
import type { PrimaryMenuItem } from './primary-menu-item';

export interface AppMenuItem {
  value: PrimaryMenuItem;
  route?: string;
  name?: string;
  icon?: string;
}

/**
 * Menu entries of the member area or of the settings. The visible menu doesn't use them: its entries are in the store.
 */
export const APP_MENU = new InjectionToken<AppMenuItem[]>('APP_MENU');
