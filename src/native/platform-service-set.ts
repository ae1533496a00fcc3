import type { EnvironmentProviders, Provider } from '@angular/core';

/** What differs between the platforms. A build holds one of these sets and nothing of the others. */
export interface PlatformServiceSet {
  services: Provider[];
  /** What the phone's own side offers, as injectables. */
  pluginRoles: Provider[];
  http: (Provider | EnvironmentProviders)[];
}
