import { LocalStorageService } from '~/core/build/local-storage.service';
import type { IpcService } from '~/hub/ipc/ipc.service';

/** Whoever signs in here next finds nothing of the former person, nor a place that was meant for them. */
export function forgetOnDevice(ipc: IpcService) {
  ipc.forgetPerson();
  LocalStorageService.setRememberMe('false');
  LocalStorageService.clearRouteDestination();
  LocalStorageService.clearTeamIdDestination();
  sessionStorage.clear();
}
