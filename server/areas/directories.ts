import { AccessFlag, PermissionSection as Section } from '../../src/core/enums/access';
import { FeatureKind } from '../../src/core/enums/features';
import { isFound } from '../../src/core/helpers/name-search';
import type { NamedEntity } from '../../src/core/models/named-entity';
import type { DirectoryTreeEntry } from '../../src/shared/directories/data/directory-tree-entry';
import type { FeatureFolder } from '../../src/shared/directories/data/feature-folder';
import { pathTo, type Folder } from '../data/boards/folders';
import type { Person } from '../data/people';
import { can } from '../data/rights';
import { now } from '../data/time';
import { nextId, type World } from '../data/world';
import { idIn, list, optional, read, text, whole } from '../input';
import { allow, found, refuse } from '../refusal';
import type { Area } from '../service';
import type { Wire } from '../wire';

const { View, Edit, Create, Delete } = AccessFlag;

/** The folders of a feature, and who may do what with them. */
const controllers = {
  PositionsBoardDirectory: {
    featureType: FeatureKind.PositionsBoard,
    section: Section.PositionsBoardModule,
    assignedOnly: Section.PositionsBoardViewAssignedOnlySection,
  },
  QuizDirectory: {
    featureType: FeatureKind.Quiz,
    section: Section.QuizModule,
    assignedOnly: Section.QuizViewAssignedOnlySection,
  },
};

export const directories: Area = (api, { world }) => {
  for (const [controller, { featureType, section, assignedOnly }] of Object.entries(controllers)) {
    const check = (person: Person, flag: AccessFlag) => {
      const teamId = person.currentProgramId;
      const isViewer = flag === View && can(world, person, teamId, assignedOnly);
      allow(isViewer || can(world, person, teamId, section, flag), 'You may not change these folders.');
    };
    const foldersOf = ({ currentProgramId }: Person) =>
      world.folders.filter(folder => folder.programId === currentProgramId && folder.featureType === featureType);
    const folderById = (person: Person, id: number) =>
      found(
        foldersOf(person).find(folder => folder.id === id),
        'This folder no longer exists.',
      );

    api.post(`/${controller}/GetItemsList/Search`, ({ person, body }) => {
      const { folderId, query } = read(body, { folderId: optional(whole), query: optional(text) });
      check(person, View);
      return foldersOf(person)
        .filter(({ parentDirectoryId }) => parentDirectoryId === (folderId ?? null))
        .filter(({ name }) => isFound(query, name))
        .map((folder): Wire<FeatureFolder> => ({ ...folder, filesCount: countInside(world, folder) }));
    });

    api.get(`/${controller}/GetAllItems`, ({ person }) => {
      check(person, View);
      return foldersOf(person).map(({ id, name, parentDirectoryId }): Wire<DirectoryTreeEntry> => ({
        id,
        name,
        directoryId: parentDirectoryId,
      }));
    });

    api.get(`/${controller}/Breadcrumbs/:id`, ({ person, params }) => {
      check(person, View);
      return pathTo(world, folderById(person, idIn(params)).id).map(({ id, name }): Wire<NamedEntity> => ({
        id,
        name,
      }));
    });

    api.post(`/${controller}`, ({ person, body }): Wire<FeatureFolder> => {
      const { name, parentDirectoryId } = read(body, { name: text, parentDirectoryId: optional(whole) });
      check(person, Create);
      if (parentDirectoryId) folderById(person, parentDirectoryId);
      const folder: Folder = {
        id: nextId(world.folders),
        programId: person.currentProgramId!,
        featureType,
        name: nameIn(name),
        parentDirectoryId: parentDirectoryId ?? null,
        updateTime: now(),
      };
      world.folders.push(folder);
      return { ...folder, filesCount: 0 };
    });

    api.put(`/${controller}/Rename`, ({ person, body }) => {
      const { id, name } = read(body, { id: whole, name: text });
      check(person, Edit);
      Object.assign(folderById(person, id), { name: nameIn(name), updateTime: now() });
    });

    api.put(`/${controller}/Move`, ({ person, body }) => {
      const { directoryIds, featureItemIds, to } = read(body, {
        directoryIds: list(whole),
        featureItemIds: list(whole),
        to: optional(whole),
      });
      check(person, Edit);
      const path = to ? pathTo(world, folderById(person, to).id) : [];
      const isInsideItself = path.some(({ id }) => directoryIds.includes(id));
      if (isInsideItself) refuse(400, 'A folder can’t be moved into itself.');
      const folders = directoryIds.map(id => folderById(person, id));
      const items = itemsOf(world, featureType).filter(
        ({ id, programId }) => programId === person.currentProgramId && featureItemIds.includes(id),
      );
      for (const entry of [...folders, ...items]) entry.parentDirectoryId = to ?? null;
    });

    api.post(`/${controller}/DeleteWithItems`, ({ person, body }) => {
      const { ids } = read(body, { ids: list(whole) });
      check(person, Delete);
      const gone = new Set(ids.flatMap(id => withSubfolders(world, folderById(person, id))).map(({ id }) => id));
      world.folders = world.folders.filter(({ id }) => !gone.has(id));
      if (featureType === FeatureKind.PositionsBoard) {
        world.boards = world.boards.filter(({ parentDirectoryId }) => !gone.has(parentDirectoryId!));
      }
    });

    /** Items move up to where the folder was. */
    api.post(`/${controller}/DeleteWithoutItems`, ({ person, body }) => {
      const { ids } = read(body, { ids: list(whole) });
      check(person, Delete);
      for (const folder of ids.map(id => folderById(person, id))) {
        const gone = withSubfolders(world, folder).map(({ id }) => id);
        for (const item of itemsOf(world, featureType)) {
          if (gone.includes(item.parentDirectoryId!)) item.parentDirectoryId = folder.parentDirectoryId;
        }
        world.folders = world.folders.filter(({ id }) => !gone.includes(id));
      }
    });
  }
};

function nameIn(name: string) {
  return name.trim() || refuse(400, 'A folder needs a name.');
}

/** Quizzes stand in no folders yet. */
function itemsOf(world: World, featureType: FeatureKind) {
  return featureType === FeatureKind.PositionsBoard ? world.boards : [];
}

function countInside(world: World, { id, featureType }: Folder) {
  const entries = [...world.folders, ...itemsOf(world, featureType)];
  return entries.filter(({ parentDirectoryId }) => parentDirectoryId === id).length;
}

function withSubfolders(world: World, folder: Folder): Folder[] {
  const inside = world.folders.filter(({ parentDirectoryId }) => parentDirectoryId === folder.id);
  return [folder, ...inside.flatMap(child => withSubfolders(world, child))];
}
