import type { PushNotification } from '~/notifications/push-notification';

export class RedirectToDestinationRoute {
  static readonly type = '[AutoRedirect] Redirect to destination route';
}

export class RedirectToDestinationTeam {
  static readonly type = '[AutoRedirect] Redirect to destination team';
}

export class RestoreDestinationTeamIdAndRoute {
  static readonly type = '[AutoRedirect] Restore destination team id and route';
}

export class SetDestinationTeamIdAndRoute {
  static readonly type = '[AutoRedirect] Set destination team id and route';
  constructor(
    readonly payload: number,
    readonly route: string | null,
  ) {}
}

export class StartAutoRedirection {
  static readonly type = '[AutoRedirect] Start auto redirection';
}

export class RedirectByPushNotification {
  static readonly type = '[AutoRedirect] Redirect by push notification';
  constructor(readonly payload: PushNotification | null) {}
}

export class StoreDestinationTeamIdAndRoute {
  static readonly type = '[AutoRedirect] Store destination team id and route';
  constructor(
    readonly payload: number | string,
    readonly route: string,
    readonly defaultRoute: string[] | null = null,
  ) {}
}

export class RedirectToDefaultRouteIfExist {
  static readonly type = '[AutoRedirect] Redirect to default route if exist';
  constructor(readonly payload: string | null) {}
}
