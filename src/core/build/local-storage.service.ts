import { AppConstants } from './app-constants';
import { remember } from './remember';
import type { TimeZone } from '~/core/models/time-zone';

/** The only reader and writer of the client's own keys in local storage. */
export class LocalStorageService {
  static getRememberMe() {
    return localStorage.getItem(AppConstants.rememberMeLocalStorageKey);
  }

  static setRememberMe(value: string) {
    remember(AppConstants.rememberMeLocalStorageKey, value);
  }

  static getRouteDestination() {
    return localStorage.getItem(AppConstants.routeDestinationLocalStorageKey);
  }

  static setRouteDestination(route: string) {
    remember(AppConstants.routeDestinationLocalStorageKey, route);
  }

  static clearRouteDestination() {
    localStorage.removeItem(AppConstants.routeDestinationLocalStorageKey);
  }

  static getTeamIdDestination() {
    return localStorage.getItem(AppConstants.teamIdDestinationLocalStorageKey);
  }

  static setTeamIdDestination(id: number | string) {
    remember(AppConstants.teamIdDestinationLocalStorageKey, String(id));
  }

  static clearTeamIdDestination() {
    localStorage.removeItem(AppConstants.teamIdDestinationLocalStorageKey);
  }

  static setRemovedAccountInfo() {
    remember(AppConstants.removedAccountInfoLocalStorageKey, 'true');
  }

  static getAndClearRemovedAccountInfo() {
    return !!take(AppConstants.removedAccountInfoLocalStorageKey);
  }

  /** Only for this tab: the others may be on their way to the sign-in page as well. */
  static setPasswordReset() {
    sessionStorage.setItem(AppConstants.passwordResetLocalStorageKey, 'true');
  }

  static getAndClearPasswordReset() {
    return !!take(AppConstants.passwordResetLocalStorageKey, sessionStorage);
  }

  /** The name of a team that this tab had open, and that the person is no longer in. */
  static setLostTeam(name: string) {
    sessionStorage.setItem(AppConstants.lostTeamLocalStorageKey, name);
  }

  static getAndClearLostTeam() {
    return take(AppConstants.lostTeamLocalStorageKey, sessionStorage);
  }

  /** An unreadable list counts as none. */
  static getTimeZones(): TimeZone[] | null {
    const text = localStorage.getItem(AppConstants.timeZonesLocalStorageKey);
    try {
      const zones: unknown = JSON.parse(text ?? 'null');
      return Array.isArray(zones) ? zones : null;
    } catch {
      return null;
    }
  }

  static setTimeZones(zones: TimeZone[]) {
    remember(AppConstants.timeZonesLocalStorageKey, JSON.stringify(zones));
  }

  static getLanguage() {
    return localStorage.getItem(AppConstants.languageLocalStorageKey);
  }

  static setLanguage(language: string) {
    remember(AppConstants.languageLocalStorageKey, language);
  }

  static getTheme() {
    const theme = parseInt(localStorage.getItem(AppConstants.themeLocalStorageKey) ?? '', 10);
    return isNaN(theme) ? null : theme;
  }

  static setTheme(theme: number) {
    remember(AppConstants.themeLocalStorageKey, String(theme));
  }

  static getCalendarView() {
    const view = parseInt(localStorage.getItem(AppConstants.calendarViewLocalStorageKey) ?? '', 10);
    return isNaN(view) ? null : view;
  }

  static setCalendarView(view: number) {
    remember(AppConstants.calendarViewLocalStorageKey, String(view));
  }
}

/** A word from one page load to the next. */
function take(key: string, storage = localStorage) {
  const word = storage.getItem(key);
  storage.removeItem(key);
  return word;
}
