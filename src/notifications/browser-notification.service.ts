/** The browser's notices outside the page. */
export class BrowserNotificationService {
  static requestPermission() {
    if ('Notification' in window) Promise.resolve(Notification.requestPermission()).catch(() => undefined);
  }
}
