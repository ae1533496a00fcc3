import type { BaseApiService } from '~/core/api/base-api.service';
import { unchanged } from '~/core/api/mapper';

/** Creates people in the current team, through the caller's own layer. The hub tells when they are there. */
export function inviteMultiUsers(api: BaseApiService, people: readonly object[]) {
  return api.httpPost('MassUploadUsers/InviteMultiUsers', unchanged(), people);
}
