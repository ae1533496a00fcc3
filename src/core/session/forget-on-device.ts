import { KeptWork } from './kept-work';
import { LocalStorageService } from '~/core/build/local-storage.service';
import { removeKeptCopies } from '~/core/images/remove-kept-copies';
import type { IpcService } from '~/hub/ipc/ipc.service';
import type { DeviceFiles } from '~/native/device-files';

/**
 * Whoever signs in here next finds nothing of the former person, nor a place that was meant for them.
 * Subscribe, and leave the page when it emits.
 */
export function forgetOnDevice(ipc: IpcService, files: DeviceFiles) {
  ipc.forgetPerson();
  KeptWork.forget();
  LocalStorageService.setRememberMe('false');
  LocalStorageService.clearRouteDestination();
  LocalStorageService.clearTeamIdDestination();
  sessionStorage.clear();
  return removeKeptCopies(files);
}
