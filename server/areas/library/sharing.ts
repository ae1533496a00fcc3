import { AccessFlag, PermissionSection } from '../../../src/core/enums/access';
import { NotificationType } from '../../../src/core/enums/notifications';
import type { LibraryFileSharing } from '../../../src/core/models/library-file-sharing';
import type { FileActivity } from '../../../src/files/data/file-activity';
import { FileActivityType } from '../../../src/files/data/files.enums';
import { notify } from '../../changes';
import { kindOfEntry, type LibraryEntry } from '../../data/library/entries';
import { audienceOf, pathTo, peopleOf, type Audience } from '../../data/library/sharing';
import { fullNameOf, type Person } from '../../data/people';
import { can, whoCan } from '../../data/rights';
import { now } from '../../data/time';
import { groupsOf, membershipOf, personById } from '../../data/world';
import { idIn, list, optional, read, record, whole } from '../../input';
import { allow } from '../../refusal';
import type { Area } from '../../service';
import type { Wire } from '../../wire';
import { entryFor } from './access';
import { noteActivity } from './changes';

const { LibraryModule, LibrarySharingSection } = PermissionSection;

export const sharing: Area = (api, service) => {
  const { world } = service;

  function sharedEntryFor(person: Person, id: number, flag?: AccessFlag) {
    const entry = entryFor(world, person, id, flag);
    allow(can(world, person, entry.programId, LibrarySharingSection), 'You may not share files.');
    return entry;
  }

  /** The owner and strangers to the team are left out. */
  function audienceIn(assign: unknown, { programId, ownerId }: LibraryEntry): Audience {
    const { personIds, groupIds } = read(assign, { personIds: optional(list(whole)), groupIds: optional(list(whole)) });
    return {
      personIds: [...new Set(personIds)].filter(id => id !== ownerId && membershipOf(world, id, programId)),
      groupIds: groupsOf(world, programId).flatMap(({ id }) => (groupIds?.includes(id) ? [id] : [])),
    };
  }

  function tell(sender: Person, entry: LibraryEntry, personIds: number[]) {
    const readerIds = whoCan(world, entry.programId, LibraryModule);
    const receiverIds = personIds.filter(id => readerIds.includes(id) && id !== sender.id && id !== entry.ownerId);
    notify(service, receiverIds, {
      programId: entry.programId,
      notificationType: NotificationType.Library,
      title: entry.name,
      detail: `${fullNameOf(sender)} shared a ${entry.file ? 'file' : 'folder'} with you.`,
      createTime: now(),
      routeParams: [entry.id],
      directoryIds: pathTo(world, entry).flatMap(({ directoryId }) => directoryId ?? []),
      senderId: sender.id,
    });
  }

  api.get('/LibraryFileSharing/:id', ({ person, params }) => toSharing(sharedEntryFor(person, idIn(params))));

  api.put('/LibraryFileSharing/Update', ({ person, body }) => {
    const { id, editAccess, viewAccess } = read(body, { id: whole, editAccess: record, viewAccess: record });
    const entry = sharedEntryFor(person, id, AccessFlag.Edit);
    const named = () => peopleOf(world, entry.programId, audienceOf(entry));
    const before = named().filter(personId => !entry.withdrawnIds.includes(personId));
    const [editors, viewers] = [audienceIn(editAccess, entry), audienceIn(viewAccess, entry)];
    Object.assign(entry, { editors, viewers, sharedById: person.id, withdrawnIds: [] });
    noteActivity(service, entry, person.id, FileActivityType.Share);
    const newcomers = named().filter(personId => !before.includes(personId));
    tell(person, entry, newcomers);
    return toSharing(entry);
  });

  api.post('/LibraryFileSharing/Unshared', ({ person, body }) => {
    const entries = read(body, { ids: list(whole) })
      .ids.map(id => entryFor(world, person, id))
      .filter(({ ownerId }) => ownerId !== person.id);
    for (const { editors, viewers, withdrawnIds } of entries) {
      for (const audience of [editors, viewers]) audience.personIds = audience.personIds.filter(id => id !== person.id);
      withdrawnIds.push(person.id);
    }
    return { ids: entries.map(({ id }) => id) };
  });

  api.get('/LibraryFileActivityList/:id', ({ person, params }) =>
    entryFor(world, person, idIn(params))
      .activities.map((activity): Wire<FileActivity> => {
        const actor = personById(world, activity.personId)!;
        return {
          ...activity,
          personName: fullNameOf(actor),
          personPhoto: actor.photo,
          isCurrentUser: actor === person,
        };
      })
      .reverse(),
  );
};

const toSharing = (entry: LibraryEntry): Wire<LibraryFileSharing> => ({
  id: entry.id,
  fileName: entry.name,
  fileType: kindOfEntry(entry),
  ownerId: entry.ownerId,
  editAccess: entry.editors,
  viewAccess: entry.viewers,
});
