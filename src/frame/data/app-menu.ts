import { InjectionToken } from '@angular/core';
import type { PrimaryMenuItem } from './primary-menu-item';

export interface AppMenuItem {
  value: PrimaryMenuItem;
  route?: string;
  name?: string;
  icon?: string;
}

/** Menu entries of an area, such as the team settings. Unused, because the menu takes its entries from the store. */
export const APP_MENU = new InjectionToken<AppMenuItem[]>('APP_MENU');
