import { withSharingChanges } from './sharing-changes';
import { LibraryFileSharing } from '~/core/models/library-file-sharing';

const sharing = (editors: number[], viewers: number[]) =>
  new LibraryFileSharing({
    id: 5,
    editAccess: { personIds: editors, groupIds: [] },
    viewAccess: { personIds: viewers, groupIds: [] },
  });

it.each([
  ['whoever came and went elsewhere', sharing([4], [2]), sharing([], [1, 2, 3]), sharing([4], [2, 3])],
  ['a right that was given elsewhere', sharing([1], [2]), sharing([], [1, 2, 3]), sharing([1], [2, 3])],
  [
    'a higher right of somebody whose group was split here',
    sharing([3], [1, 2]),
    sharing([], [1, 2, 3]),
    sharing([3], [1, 2]),
  ],
  ['only the new right of somebody whose right was changed', sharing([], [1, 2]), sharing([1], [2]), sharing([1], [2])],
  [
    'nobody who was taken out here, whatever they were given elsewhere',
    sharing([1], []),
    sharing([], []),
    sharing([], []),
  ],
])('holds %s', (_, stored, chosen, expected) => {
  expect(withSharingChanges(stored, sharing([], [1, 2]), chosen)).toEqual(expected);
});
