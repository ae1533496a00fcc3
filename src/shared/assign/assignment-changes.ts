import { Assign } from '~/core/models/assign';
import { withListChanges } from '~/core/store/list-changes';

/** The stored assignment with what a sheet has changed of the one that it showed. */
export function withAssignmentChanges(
  stored: Partial<Assign> | null,
  shown: Partial<Assign> | null,
  chosen: Partial<Assign>,
) {
  return new Assign({
    ...stored,
    groupIds: withListChanges(stored?.groupIds, shown?.groupIds, chosen.groupIds),
    personIds: withListChanges(stored?.personIds, shown?.personIds, chosen.personIds),
  });
}
