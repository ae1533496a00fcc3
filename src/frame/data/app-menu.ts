import { InjectionToken } from '@angular/core';
import type { PrimaryMenuItem } from './primary-menu-item';

export interface AppMenuItem {
  value: PrimaryMenuItem;
  route?: string;
  name?: string;
  icon?: string;
}

/** The menu entries of an area. */
export const APP_MENU = new InjectionToken<AppMenuItem[]>('APP_MENU');
