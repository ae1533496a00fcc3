import type { NamedEntity } from '~/core/models/named-entity';

export interface DirectoryTreeEntry extends NamedEntity {
  /** The folder around it; null at the top. */
  directoryId: number | null;
}
