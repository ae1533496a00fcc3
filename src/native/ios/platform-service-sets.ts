import { IosAppStorePage } from './ios-app-store-page';
import { IosDeviceCalls } from './ios-device-calls';
import { IosDeviceFiles } from './ios-device-files';
import { IosDeviceLocation } from './ios-device-location';
import { IosDownloads } from './ios-downloads';
import { IosFileViewer } from './ios-file-viewer';
import { IosKeyboardEvents } from './ios-keyboard-events';
import { IosLinkOpener } from './ios-link-opener';
import { IosPushOpens } from './ios-push-opens';
import { IosQvDataAccess } from './ios-qv-data-access';
import { IosStatusBarAppearance } from './ios-status-bar-appearance';
import { IosVideoCall } from './ios-video-call';
import { IosVoiceRecorder } from './ios-voice-recorder';
import { AppLifecycle } from '../app-lifecycle';
import { AppStorePage } from '../app-store-page';
import { DeviceCalls } from '../device-calls';
import { DeviceFiles } from '../device-files';
import { DeviceLocation } from '../device-location';
import { Downloads } from '../downloads';
import { FileViewer } from '../file-viewer';
import { KeyboardEvents } from '../keyboard-events';
import { LaunchScreen } from '../launch-screen';
import { LinkOpener } from '../link-opener';
import { LiveUpdates } from '../live-updates';
import { OfflineData } from '../offline-data';
import { PhoneAppLifecycle } from '../phone/phone-app-lifecycle';
import { PhoneBridge } from '../phone/phone-bridge';
import { phoneHttpProviders } from '../phone/phone-http-providers';
import { PhoneLaunchScreen } from '../phone/phone-launch-screen';
import { PhoneLiveUpdates } from '../phone/phone-live-updates';
import { PhoneOfflineData } from '../phone/phone-offline-data';
import { PhonePluginsService } from '../phone/phone-plugins.service';
import { PhoneQvUtils } from '../phone/phone-qv-utils';
import { PhoneTokenService } from '../phone/phone-token-service';
import { PhoneVoiceRecordingSupport } from '../phone/phone-voice-recording-support';
import { Bridge } from '../plugins/bridge';
import { QvDataAccess } from '../plugins/qv-data-access';
import { QvFileManager } from '../plugins/qv-file-manager';
import { QvPluginsService } from '../plugins/qv-plugins.service';
import { QvUtils } from '../plugins/qv-utils';
import { VideoCall } from '../plugins/video-call';
import { PushOpens } from '../push-opens';
import { StatusBarAppearance } from '../status-bar-appearance';
import { TokenService } from '../token-service';
import { VoiceRecordingSupport } from '../voice-recording-support';

export const PlatformServiceSets = {
  services: [
    { provide: LiveUpdates, useClass: PhoneLiveUpdates },
    { provide: TokenService, useClass: PhoneTokenService },
    { provide: AppStorePage, useClass: IosAppStorePage },
    { provide: LinkOpener, useClass: IosLinkOpener },
    { provide: Downloads, useClass: IosDownloads },
    { provide: DeviceFiles, useClass: IosDeviceFiles },
    { provide: FileViewer, useClass: IosFileViewer },
    { provide: VoiceRecordingSupport, useClass: PhoneVoiceRecordingSupport },
    { provide: DeviceCalls, useClass: IosDeviceCalls },
    { provide: KeyboardEvents, useClass: IosKeyboardEvents },
    { provide: StatusBarAppearance, useClass: IosStatusBarAppearance },
    { provide: DeviceLocation, useClass: IosDeviceLocation },
    { provide: PushOpens, useClass: IosPushOpens },
    { provide: LaunchScreen, useClass: PhoneLaunchScreen },
    { provide: OfflineData, useClass: PhoneOfflineData },
    { provide: AppLifecycle, useClass: PhoneAppLifecycle },
  ],
  pluginRoles: [
    { provide: Bridge, useClass: PhoneBridge },
    { provide: QvUtils, useClass: PhoneQvUtils },
    { provide: VideoCall, useClass: IosVideoCall },
    { provide: QvPluginsService, useClass: PhonePluginsService },
    { provide: QvDataAccess, useClass: IosQvDataAccess },
    QvFileManager,
  ],
  voiceRecorder: IosVoiceRecorder,
  http: phoneHttpProviders,
};
