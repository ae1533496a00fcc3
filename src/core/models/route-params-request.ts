import type { NotificationType } from '~/core/enums/notifications';

export class RouteParamsRequest {
  type?: NotificationType;
  routeParams!: number[];

  constructor(record?: Partial<RouteParamsRequest>) {
    Object.assign(this, record);
  }
}
