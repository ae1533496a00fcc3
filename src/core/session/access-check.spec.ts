import { can } from './access-check';
import { CurrentUserSelectors } from './current-user.selectors';
import { AccessFlag, PermissionSection } from '~/core/enums/access';
import { CurrentUser } from '~/core/models/current-user';
import { ProgramInfo } from '~/core/models/program-info';

const { View, Edit, NoAccess } = AccessFlag;
const { ChatModule, QuizModule } = PermissionSection;
const team = new ProgramInfo({ id: 5, ownerId: 1 });
const owner = new CurrentUser({ id: 1 });
const member = (...rights: number[]) =>
  new CurrentUser({ id: 2, isAdmin: true, accesses: rights.map(access => ({ feature: ChatModule, access })) });

it.each([
  ['denied if nobody is signed in', null, team, View, true, false],
  ['denied if the user has no team', member(1), null, View, true, false],
  ['allowed for the owner of the team', owner, team, View, true, true],
  ['denied for the owner if `ownerCounts` is false', owner, team, View, false, false],
  ['denied for an administrator without rights in the section', member(), team, View, true, false],
  ['denied if only one of two rights is granted', member(View), team, View + Edit, true, false],
  ['allowed if all rights are granted', member(7), team, View + Edit, true, true],
  ['denied by the first of two records for the same section', member(View, 7), team, Edit, true, false],
  ['allowed if no right is necessary and the section has a record', member(0), team, NoAccess, true, true],
  ['denied if no right is necessary but the section has no record', member(), team, NoAccess, true, false],
])(
  'access to a section of the team requires all requested rights (%s)',
  (_, user, current, level, ownerCounts, expected) => {
    expect(can(user, current, ChatModule, level, ownerCounts)).toBe(expected);
  },
);

it('checks of the same access right in several places share one cached result', () => {
  expect(CurrentUserSelectors.can(ChatModule, View)).toBe(CurrentUserSelectors.can(ChatModule, View, true));
  expect(CurrentUserSelectors.can(ChatModule, View)).not.toBe(CurrentUserSelectors.can(QuizModule, View));
});
