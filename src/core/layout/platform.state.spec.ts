import * as PlatformActions from './platform.actions';
import { PlatformSelectors } from './platform.selectors';
import { PlatformState } from './platform.state';
import { DeviceSize } from '~/core/enums/layout';
import { setUpStore } from '~/testing/store';

describe('PlatformState', () => {
  it.each([
    [
      'isMobile',
      new PlatformActions.SetDeviceSize(DeviceSize.Mobile),
      new PlatformActions.SetDeviceSize(DeviceSize.Desktop),
    ],
    ['devicePaused', new PlatformActions.DevicePaused(), new PlatformActions.DeviceResumed()],
    ['windowFocused', new PlatformActions.SetWindowFocused(), new PlatformActions.SetWindowBlured()],
    [
      'isAllowedVoiceRecording',
      new PlatformActions.AllowVoiceRecording(),
      new PlatformActions.DisallowVoiceRecording(),
    ],
  ] as const)('the client keeps track of the state of the device and the window (%s)', (name, on, off) => {
    const { store } = setUpStore([PlatformState]);
    const values = [undefined, on, off].map(action => {
      if (action) store.dispatch(action);
      return store.selectSnapshot<boolean>(PlatformSelectors[name]);
    });
    expect(values).toEqual([false, true, false]);
  });

  it('the client keeps asking for a required update until the page is reloaded', () => {
    const { store } = setUpStore([PlatformState]);
    store.dispatch(new PlatformActions.UpdateApplication());
    store.dispatch([new PlatformActions.DeviceResumed(), new PlatformActions.NetworkConnected()]);
    expect(store.selectSnapshot(PlatformSelectors.updateApplication)).toBe(true);
  });
});
