import { effectivePlatform } from './effective-platform';
import { PlatformKind } from '~/core/enums/layout';

export function getPlatformCapabilities(platform: PlatformKind) {
  const isPhone = platform !== PlatformKind.web;
  const isAndroid = platform === PlatformKind.android;
  return {
    /**
     * Whether the phone's native side tells this app which video call is open. Otherwise, the app knows this itself.
     */
    deviceOwnsCall: isAndroid,
    blobResponsesAsBase64: isAndroid,
    signsInThroughPhone: isPhone,
    /** Whether the phone's native side uploads files: it receives them as JSON and sends them as form data. */
    uploadsThroughPhone: isPhone,
  };
}

/** The capabilities of the current platform. Other code checks these instead of the name of the platform. */
export const PlatformCapabilities = getPlatformCapabilities(effectivePlatform);
