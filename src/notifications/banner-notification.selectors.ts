import { BannerNotificationState } from './banner-notification.state';

export class BannerNotificationSelectors {
  static readonly bannerNotification = BannerNotificationState.bannerNotification;
}
