import { effectivePlatform } from './effective-platform';
import { PlatformKind } from '~/core/enums/layout';

export function capabilitiesOf(platform: PlatformKind) {
  const isPhone = platform !== PlatformKind.web;
  const isAndroid = platform === PlatformKind.android;
  return {
    /** Calls are told apart by the conversation that the device has a call open for, not by their room. */
    deviceOwnsCall: isAndroid,
    blobResponsesAsBase64: isAndroid,
    signsInThroughPhone: isPhone,
    /** Files travel inside a JSON body that the phone turns into a form. */
    uploadsThroughPhone: isPhone,
  };
}

/** What the rest of the client asks instead of the platform's name. */
export const PlatformCapabilities = capabilitiesOf(effectivePlatform);
