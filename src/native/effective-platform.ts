import { BuildConfiguration } from '~/core/build/build-configuration';
import { Flavour, PlatformKind } from '~/core/enums/layout';

/** A build of the web's flavour is a web build, whatever platform it is made for. */
export function platformOf(targetPlatform: PlatformKind, flavour: Flavour): PlatformKind {
  return flavour === Flavour.web ? PlatformKind.web : targetPlatform;
}

export const effectivePlatform = platformOf(BuildConfiguration.targetPlatform, BuildConfiguration.flavour);
