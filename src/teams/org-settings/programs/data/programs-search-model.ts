export interface ProgramsSearchModel {
  query?: string;
  /** "name" or "isActive". */
  sort?: string;
  direction?: 'asc' | 'desc';
  /** Of "Active" and "Inactive". */
  statuses?: string[];
  /** How many rows are held already. */
  skip?: number;
}

export const firstSearch: ProgramsSearchModel = { sort: 'name', direction: 'asc' };

/** What the change leaves out stays, apart from `skip`: the list starts at its first row again. */
export function mergeSearch(held: ProgramsSearchModel, change: ProgramsSearchModel = {}): ProgramsSearchModel {
  return {
    query: change.query ?? held.query,
    sort: change.sort || held.sort,
    direction: change.direction || held.direction,
    statuses: change.statuses ?? held.statuses,
    skip: Math.max(change.skip ?? 0, 0),
  };
}

/** Equal for searches that get the same rows. */
export function searchKey({ query = '', sort, direction, statuses = [], skip = 0 }: ProgramsSearchModel) {
  return JSON.stringify([query, sort, direction, statuses, skip]);
}
