import { switchMap } from 'rxjs';
import type { GroupApiService } from './group-api.service';

/** The server replaces a group's whole list: read anew, it keeps what others have changed since `before` was read. */
export function changeMembers(api: GroupApiService, id: number, before: readonly number[], chosen: readonly number[]) {
  return api.getAssigned(id).pipe(
    switchMap(latest => {
      const members = latest?.personIds ?? [];
      const kept = members.filter(person => chosen.includes(person) || !before.includes(person));
      const added = chosen.filter(person => !before.includes(person) && !members.includes(person));
      return api.updateAssigned({ id, personIds: [...kept, ...added] });
    }),
  );
}
