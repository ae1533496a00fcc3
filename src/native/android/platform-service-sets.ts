import { AndroidAppLifecycle } from './android-app-lifecycle';
import { AndroidAppStorePage } from './android-app-store-page';
import { AndroidBridge } from './android-bridge';
import { AndroidDeviceCalls } from './android-device-calls';
import { AndroidDeviceFiles } from './android-device-files';
import { AndroidDownloads } from './android-downloads';
import { AndroidFileViewer } from './android-file-viewer';
import { AndroidKeyboardEvents } from './android-keyboard-events';
import { AndroidLinkOpener } from './android-link-opener';
import { AndroidOfflineData } from './android-offline-data';
import { AndroidQvFileManager } from './android-qv-file-manager';
import { AndroidVideoCall } from './android-video-call';
import { AndroidVoiceRecorder } from './android-voice-recorder';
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
import { phoneHttpProviders } from '../phone/phone-http-providers';
import { PhoneLaunchScreen } from '../phone/phone-launch-screen';
import { PhoneLiveUpdates } from '../phone/phone-live-updates';
import { PhonePluginsService } from '../phone/phone-plugins.service';
import { PhoneQvDataAccess } from '../phone/phone-qv-data-access';
import { PhoneQvUtils } from '../phone/phone-qv-utils';
import { PhoneStatusBarAppearance } from '../phone/phone-status-bar-appearance';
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
import { WebDeviceLocation } from '../web/web-device-location';
import { WebPushOpens } from '../web/web-push-opens';

export const PlatformServiceSets = {
  services: [
    { provide: LiveUpdates, useClass: PhoneLiveUpdates },
    { provide: TokenService, useClass: PhoneTokenService },
    { provide: AppStorePage, useClass: AndroidAppStorePage },
    { provide: LinkOpener, useClass: AndroidLinkOpener },
    { provide: Downloads, useClass: AndroidDownloads },
    { provide: DeviceFiles, useClass: AndroidDeviceFiles },
    { provide: FileViewer, useClass: AndroidFileViewer },
    { provide: VoiceRecordingSupport, useClass: PhoneVoiceRecordingSupport },
    { provide: DeviceCalls, useClass: AndroidDeviceCalls },
    { provide: KeyboardEvents, useClass: AndroidKeyboardEvents },
    { provide: StatusBarAppearance, useClass: PhoneStatusBarAppearance },
    { provide: DeviceLocation, useClass: WebDeviceLocation },
    { provide: PushOpens, useClass: WebPushOpens },
    { provide: LaunchScreen, useClass: PhoneLaunchScreen },
    { provide: OfflineData, useClass: AndroidOfflineData },
    { provide: AppLifecycle, useClass: AndroidAppLifecycle },
  ],
  pluginRoles: [
    { provide: Bridge, useClass: AndroidBridge },
    { provide: QvUtils, useClass: PhoneQvUtils },
    { provide: VideoCall, useClass: AndroidVideoCall },
    { provide: QvPluginsService, useClass: PhonePluginsService },
    { provide: QvDataAccess, useClass: PhoneQvDataAccess },
    { provide: QvFileManager, useClass: AndroidQvFileManager },
  ],
  voiceRecorder: AndroidVoiceRecorder,
  http: phoneHttpProviders,
};
