export class InitialLoadPersonNotifications {
  static readonly type = '[Person Notifications Wall] Initial load person notifications';
}

export class PersonNotificationsWallGetPersonNotifications {
  static readonly type = '[Person Notifications Wall] Get person notifications';
}
