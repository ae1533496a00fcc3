import type { NamedEntity } from '~/core/models/named-entity';

export interface DirectoryTreeEntry extends NamedEntity {
  /** Id of the parent folder, or null if the parent is the top folder. */
  directoryId: number | null;
}
