import type { Flavour, PlatformKind } from '~/core/enums/layout';

// Set by the build (angular.json, "define").
declare const TARGET_PLATFORM: PlatformKind;
declare const FLAVOUR: Flavour;
declare const PRODUCTION: boolean;

/** What a deployment decides; read from settings.json before the client starts. */
export interface DeploymentSettings {
  /** Scheme and host of the server, without a trailing slash; empty when it serves the client itself. */
  serverOrigin: string;
  /** Which set of texts is shown. */
  instanceName: 'orvane' | 'demo';
  /** Address behind the header's support icon. */
  supportLink: string;
  /** The product's public address, and how it is written; empty for the server's. */
  url: string;
  shortUrl: string;
  /** Address of the captcha's script; empty for the stand-in's tick box. */
  captchaScript: string;
  captchaSiteKey: string;
  /** Picture in the browser's notice of a message. */
  chatNotificationIcon: string;
  /** Where GIFs are searched; empty for the page's own origin. */
  gifServiceOrigin: string;
  gifServiceKey: string;
  /** Where a position's address is looked up; empty for the page's own origin. */
  geocodingOrigin: string;
  geocodingKey: string;
  /** Where addresses are searched; empty for the page's own origin. Its key comes from the server. */
  addressSearchOrigin: string;
  /** Where the maps script comes from; empty for the page's own origin. */
  mapsOrigin: string;
  mapsKey: string;
  /** Address of the meeting server's script. */
  meetingScript: string;
  /** Links that begin with one of these get no preview. */
  excludeUrlsFromPreview: string[];
  /** Local origin under which the iOS shell serves the client. */
  iosPageOrigin: string;
  /** The store's address of the iOS app. */
  iosStorePage: string;
  /** Beginnings of the Android app's addresses in the phone's store and on its web site; the app's id follows. */
  androidStoreLink: string;
  androidStorePage: string;
  /** Hosts of the video service: links to them become players, and their frames may stand in posts. */
  videoHosts: string[];
  /** Where the service's players come from, on one of these hosts. */
  videoPlayerOrigin: string;
  /** Where its still images come from. */
  videoPosterOrigin: string;
}

export class BuildConfiguration {
  static targetPlatform: PlatformKind = TARGET_PLATFORM;
  static flavour: Flavour = FLAVOUR;
  static readonly environment = { production: PRODUCTION, plugins: [] };

  static settings: DeploymentSettings = {
    serverOrigin: '',
    instanceName: 'orvane',
    supportLink: '',
    url: '',
    shortUrl: '',
    captchaScript: '',
    captchaSiteKey: '',
    chatNotificationIcon: 'assets/logo_sm.png',
    gifServiceOrigin: '',
    gifServiceKey: '',
    geocodingOrigin: '',
    geocodingKey: '',
    addressSearchOrigin: '',
    mapsOrigin: '',
    mapsKey: '',
    meetingScript: '',
    excludeUrlsFromPreview: [],
    iosPageOrigin: '',
    iosStorePage: '',
    androidStoreLink: '',
    androidStorePage: '',
    videoHosts: [],
    videoPlayerOrigin: '',
    videoPosterOrigin: '',
  };

  static get serverOrigin() {
    return this.settings.serverOrigin;
  }
}
