import { createSharedMembers } from './shared-member';
import { getNewTagName, findTagSuggestions } from './tag-rules';
import { FileAccessLevel } from '~/core/enums/access';
import { LibraryFileSharing } from '~/core/models/library-file-sharing';
import { NamedEntity } from '~/core/models/named-entity';

const allTags = ['Drills', 'Away', 'Grill'].map((name, id) => new NamedEntity({ id, name }));

it.each([
  ['no text', '', ['Drills', 'Grill']],
  ['the start of a name', 'DRI', ['Drills']],
  ['the name of an assigned tag', 'away', []],
])('the tag field suggests matching tags that the file doesn’t have yet (%s)', (_, text, names) => {
  expect(findTagSuggestions(allTags, [{ id: 1 }], text).map(({ name }) => name)).toEqual(names);
});

it.each([
  ['a new name', ' Home ', 'Home'],
  ['the name of an existing tag', 'drills ', null],
  ['only spaces', ' &nbsp; ', null],
])('a new tag is created only if its name is new and not blank (%s)', (_, text, name) => {
  expect(getNewTagName(allTags, text)).toBe(name);
});

it('the list of who can access a file shows groups before people, each with editors first', () => {
  const sharing = new LibraryFileSharing({
    editAccess: { groupIds: [2], personIds: [9] },
    viewAccess: { groupIds: [1], personIds: [1] },
  });
  const rows = createSharedMembers([{ id: 1, firstName: 'Ada', lastName: 'Ray' }], allTags, sharing);
  expect(rows.map(({ name, accessLevel }) => `${name} ${FileAccessLevel[accessLevel]}`)).toEqual([
    'Grill Edit',
    'Away View',
    'undefined Edit',
    'Ada Ray View',
  ]);
});
