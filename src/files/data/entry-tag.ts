/** A tag as an entry carries it. */
export interface EntryTag {
  id: number;
  /** Id of the assignment. */
  assigneeId: number;
  name: string;
}

/** Joins a tag to an entry. */
export interface TagAssignment {
  id: number;
  fileSystemEntryId: number;
  fileSystemTagId: number;
  name: string;
}

/** Without a tag's id it makes a new tag. */
export type NewTagAssignment = Pick<TagAssignment, 'fileSystemEntryId' | 'name'> & Partial<TagAssignment>;
