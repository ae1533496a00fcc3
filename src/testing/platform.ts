import { onTestFinished } from 'vitest';
import { BuildConfiguration } from '~/core/build/build-configuration';
import { PlatformKind } from '~/core/enums/layout';
import { PlatformCapabilities, capabilitiesOf } from '~/native/platform-capabilities';

/** Lets the running test see the constants of another platform's build. */
export function runOn(platform: PlatformKind) {
  setPlatform(platform);
  onTestFinished(() => setPlatform(PlatformKind.web));
}

function setPlatform(platform: PlatformKind) {
  const flavour = platform === PlatformKind.web ? 'web' : 'sports';
  Object.assign(BuildConfiguration, { targetPlatform: platform, flavour });
  Object.assign(PlatformCapabilities, capabilitiesOf(platform));
}
