import { Injectable } from '@angular/core';
import { ClosedRouteGuard } from '~/frame/guards/closed-route.guard';

@Injectable({ providedIn: 'root' })
export class AlwaysRefuseGuard extends ClosedRouteGuard {}
