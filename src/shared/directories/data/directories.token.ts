import { StateToken } from '@ngxs/store';
import type { DirectoryTreeEntry } from './directory-tree-entry';
import type { FeatureFolder } from './feature-folder';
import type { FeatureKind } from '~/core/enums/features';
import type { NamedEntity } from '~/core/models/named-entity';

export interface DirectoriesStateModel {
  isLoading: boolean;
  /** The open folder could not be read: the board shows that in place of its entries. */
  hasFailed: boolean;
  /** The search that has found its folders. They stay when a later load of the same fails. */
  shownFor: string | null;
  allDirectories: DirectoryTreeEntry[];
  /** The way from the top to the open folder, without the top itself. */
  breadcrumbs: NamedEntity[];
  /** What the open folder holds, as far as the search term finds it. */
  featureFolders: FeatureFolder[];
  /** Whose folders these are. */
  currentFeature: FeatureKind | null;
  /** The open folder; null at the top. */
  parentDirectoryId: number | null;
  query: string;
}

export const DIRECTORIES_STATE = new StateToken<DirectoriesStateModel>('directoriesState');
