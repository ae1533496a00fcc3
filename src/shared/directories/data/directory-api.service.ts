import { Injectable, inject } from '@angular/core';
import type { DeleteIdsRequest } from './delete-ids-request';
import { Directory } from './directory';
import { DirectoryController } from './directory-controller';
import type { DirectoryQuery } from './directory-query';
import type { DirectoryTreeEntry } from './directory-tree-entry';
import { FeatureFolder } from './feature-folder';
import type { MoveDirectoriesRequest } from './move-directories-request';
import type { RenameDirectoryRequest } from './rename-directory-request';
import { ErrorHandlingApiService } from '~/core/api/error-handling-api.service';
import { into, listOf, unchanged } from '~/core/api/mapper';
import type { FeatureKind } from '~/core/enums/features';
import type { NamedEntity } from '~/core/models/named-entity';
import { OpenTeam } from '~/core/session/open-team';

type Feature = FeatureKind | null;

@Injectable({ providedIn: 'root' })
export class DirectoryApiService extends ErrorHandlingApiService {
  private readonly openTeam = inject(OpenTeam);

  /** The feature that was asked for last. Calls that name no feature go to its folders. */
  static feature: Feature = null;

  getCurrentDirectories(query: DirectoryQuery, feature?: Feature) {
    return this.httpLightPost(`${controllerOf(feature)}/GetItemsList/Search`, listOf(FeatureFolder), query);
  }

  create(directory: Directory, feature?: Feature) {
    return this.openTeam.sendTo(() => this.httpPost(controllerOf(feature), into(Directory), directory));
  }

  deleteWithItems(request: DeleteIdsRequest, feature?: Feature) {
    return this.httpPost(`${controllerOf(feature)}/DeleteWithItems`, unchanged(), request);
  }

  /** What is inside stays. */
  deleteWithoutItems(request: DeleteIdsRequest, feature?: Feature) {
    return this.httpPost(`${controllerOf(feature)}/DeleteWithoutItems`, unchanged(), request);
  }

  loadAllDirectories(feature?: Feature) {
    return this.httpGet(`${controllerOf(feature)}/GetAllItems`, unchanged<DirectoryTreeEntry[] | null>());
  }

  move(request: MoveDirectoriesRequest, feature?: Feature) {
    return this.httpPut(`${controllerOf(feature)}/Move`, unchanged(), request);
  }

  rename(request: RenameDirectoryRequest, feature?: Feature) {
    return this.httpPut(`${controllerOf(feature)}/Rename`, unchanged(), request);
  }

  loadBreadcrumbs(id: number, feature?: Feature) {
    return this.httpGet(`${controllerOf(feature)}/Breadcrumbs/${id}`, unchanged<NamedEntity[] | null>());
  }
}

function controllerOf(feature?: Feature) {
  return DirectoryController[(feature ?? DirectoryApiService.feature)!];
}
