import type { Provider } from '@angular/core';
import { effectivePlatform } from './effective-platform';
import { TokenService } from './token-service';
import { webServices } from './web/web-service-set';
import type { PlatformKind } from '~/core/enums/layout';

interface PlatformServiceSet {
  services: Provider[];
  /** What the phone's own side offers, as injectables. */
  pluginRoles: Provider[];
}

export const PlatformServiceSets: Partial<Record<PlatformKind, PlatformServiceSet>> & { web: PlatformServiceSet } = {
  web: { services: webServices, pluginRoles: [] },
};

export const platformServiceSet = PlatformServiceSets[effectivePlatform] ?? PlatformServiceSets.web;

/** For those who need nothing else of the platform. */
export const tokenServiceProvider = platformServiceSet.services.find(
  provider => 'provide' in provider && provider.provide === TokenService,
)!;
