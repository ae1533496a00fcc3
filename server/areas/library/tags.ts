import { AccessFlag } from '../../../src/core/enums/access';
import type { NamedEntity } from '../../../src/core/models/named-entity';
import type { EntryTag, TagAssignment } from '../../../src/files/data/entry-tag';
import { idIn, list, read, text, whole } from '../../input';
import { found } from '../../refusal';
import type { Area } from '../../service';
import type { Wire } from '../../wire';
import { entryFor, teamFor } from './access';
import { nameIn } from './changes';

// Tags and their assignments share one count: the answer to a removal is the id of either.
let lastId = 1000;

/** A tag exists as long as an entry carries it. */
export const tags: Area = (api, { world }) => {
  const tagsOf = (programId: number) =>
    world.library.flatMap(entry => (entry.programId === programId ? entry.tags : []));

  api.get('/LibraryFileTagList', ({ person }) => {
    const names = new Map(tagsOf(teamFor(world, person)).map(({ id, name }) => [id, name]));
    return [...names].map(([id, name]): Wire<NamedEntity> => ({ id, name }));
  });

  api.post('/LibraryFileAssignedTag/GetFilesTags', ({ person, body }) => {
    const entries = read(body, { ids: list(whole) }).ids.map(id => entryFor(world, person, id));
    return entries.flatMap(({ id, tags }) => tags.map(tag => toAssignment(id, tag)));
  });

  api.post('/LibraryFileAssignedTag', ({ person, body }): TagAssignment => {
    const wanted = read(body, { fileSystemEntryId: whole, name: text });
    const entry = entryFor(world, person, wanted.fileSystemEntryId, AccessFlag.Edit);
    const name = nameIn(wanted.name);
    const isNamed = (tag: { name: string }) => tag.name.toUpperCase() === name.toUpperCase();
    const known = tagsOf(entry.programId).find(isNamed) ?? { id: ++lastId, name };
    const tag = entry.tags.find(isNamed) ?? { ...known, assigneeId: ++lastId };
    if (!entry.tags.includes(tag)) entry.tags.push(tag);
    return toAssignment(entry.id, tag);
  });

  api.delete('/LibraryFileAssignedTag/:id', ({ person, params }) => {
    const isMeant = ({ assigneeId }: { assigneeId: number }) => assigneeId === idIn(params);
    const carrier = world.library.find(({ tags }) => tags.some(isMeant));
    const entry = entryFor(world, person, found(carrier, 'This tag is gone already.').id, AccessFlag.Edit);
    const [tag] = entry.tags.splice(entry.tags.findIndex(isMeant), 1);
    return tagsOf(entry.programId).some(({ id }) => id === tag.id) ? tag.assigneeId : tag.id;
  });
};

function toAssignment(fileSystemEntryId: number, { id, assigneeId, name }: EntryTag): TagAssignment {
  return { id: assigneeId, fileSystemEntryId, fileSystemTagId: id, name };
}
