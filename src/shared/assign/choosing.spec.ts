import { AccessLevel } from './access-level';
import type { AssignPopupData } from './assign-popup-data';
import { type Choice, type Listed, assignResult, emptyChoice, shareResult } from './choice';
import {
  type ChoiceRules,
  areAllChosen,
  changeLevel,
  startChoice,
  toggleAll,
  toggleGroup,
  toggleMember,
} from './choosing';
import { GroupTile } from './group-tile';
import type { Assign } from '~/core/models/assign';
import { MemberTileModel } from '~/core/models/member-tile-model';

const { View, Delete, NoAccess } = AccessLevel;
const keepers = 10; // 1, 2, 3
const coaches = 20; // 3, 4

type Step = (choice: Choice, rules: ChoiceRules) => Choice;

const tapGroup =
  (id: number): Step =>
  (choice, rules) =>
    toggleGroup(
      choice,
      choice.allGroups.find(group => group.id === id)!,
      rules,
    );
const tap =
  (id: number): Step =>
  (choice, rules) =>
    toggleMember(choice, memberOf(choice, id), rules);
const give =
  (id: number, level: AccessLevel): Step =>
  (choice, rules) =>
    changeLevel(choice, memberOf(choice, id), level, rules);
/** The box that chooses all, with what a search has left. */
const tick =
  (isChosen: boolean, groupIds = [keepers, coaches], personIds = [1, 2, 3, 4, 5]): Step =>
  (choice, rules) =>
    toggleAll(choice, listed(choice, groupIds, personIds), isChosen, rules);

interface Case {
  name: string;
  /** Fields of single tiles, by their ids. */
  tiles?: Record<number, Partial<MemberTileModel>>;
  assigned?: number[];
  showShareAccess?: boolean;
  rules?: Partial<ChoiceRules>;
  steps: Step[];
}

const assignCases: (Case & { shown: number[]; groupIds: number[]; personIds: number[] })[] = [
  {
    name: 'a group that arrives chosen stays a group',
    tiles: { [keepers]: { selected: true }, 1: { selected: true }, 2: { selected: true }, 3: { selected: true } },
    steps: [],
    shown: [1, 2, 3],
    groupIds: [keepers],
    personIds: [],
  },
  {
    name: 'an assigned group brings its people, and is let go by one tap',
    assigned: [keepers],
    steps: [tap(5), tapGroup(keepers)],
    shown: [5],
    groupIds: [],
    personIds: [5],
  },
  {
    name: 'whoever is in another chosen group stays when theirs is let go',
    steps: [tapGroup(keepers), tapGroup(coaches), tapGroup(keepers)],
    shown: [3, 4],
    groupIds: [coaches],
    personIds: [],
  },
  {
    name: 'whoever was chosen before a group stays when it is let go',
    steps: [tap(1), tap(3), tapGroup(keepers), tapGroup(coaches), tapGroup(keepers), tapGroup(coaches)],
    shown: [1, 3],
    groupIds: [],
    personIds: [1, 3],
  },
  {
    name: 'whoever was taken away meanwhile comes and goes with the group',
    steps: [tap(1), tapGroup(keepers), tap(1), tap(2), tap(3), tapGroup(keepers), tapGroup(keepers)],
    shown: [],
    groupIds: [],
    personIds: [],
  },
  {
    name: 'a group without one of its people is no group any more',
    steps: [tapGroup(keepers), tap(2)],
    shown: [1, 3],
    groupIds: [],
    personIds: [1, 3],
  },
  {
    name: 'a chosen group of another team goes with one of its people',
    assigned: [99],
    rules: { groupsFromAllPrograms: [{ id: 99, name: 'Away', personIds: [4], programId: 2, groupType: 1 }] },
    steps: [tap(4), tap(4)],
    shown: [],
    groupIds: [],
    personIds: [],
  },
  {
    name: 'where one person is allowed, the second takes the place of the first and of a group',
    rules: { isMultipleChoiceNotAllowed: true },
    steps: [tap(5), tapGroup(coaches), tap(1)],
    shown: [1],
    groupIds: [],
    personIds: [1],
  },
  {
    name: 'a group can be chosen beside the one person',
    rules: { isMultipleChoiceNotAllowed: true },
    steps: [tap(1), tap(5), tapGroup(coaches)],
    shown: [3, 4, 5],
    groupIds: [coaches],
    personIds: [5],
  },
  {
    name: 'all that a search has left are chosen, a group with its people',
    steps: [tick(true, [keepers], [])],
    shown: [1, 2, 3],
    groupIds: [keepers],
    personIds: [],
  },
  {
    name: 'people who are taken away under a filter take their hidden groups along',
    steps: [tapGroup(keepers), tapGroup(coaches), tick(false, [], [1])],
    shown: [2, 3, 4],
    groupIds: [coaches],
    personIds: [2],
  },
  {
    name: 'choosing all and taking it back leaves locked tiles alone',
    tiles: {
      [coaches]: { selected: true, assigned: true },
      3: { selected: true, assigned: true },
      4: { selected: true },
      5: { disabled: true },
    },
    rules: { isAssignedLocked: true },
    steps: [tick(true), tick(false)],
    shown: [3, 4],
    groupIds: [coaches],
    personIds: [],
  },
  {
    name: 'a group takes no locked person along',
    tiles: { 1: { selected: true, assigned: true } },
    rules: { isAssignedLocked: true },
    steps: [tapGroup(keepers), tapGroup(keepers)],
    shown: [1],
    groupIds: [],
    personIds: [1],
  },
  {
    name: 'a locked person who came with a group goes with it',
    tiles: { [coaches]: { selected: true }, 4: { selected: true, assigned: true } },
    rules: { isAssignedLocked: true },
    steps: [tapGroup(coaches)],
    shown: [],
    groupIds: [],
    personIds: [],
  },
];

it.each(assignCases)('$name', ({ shown, groupIds, personIds, ...rest }) => {
  const choice = play(rest);
  expect([...choice.selectedUserIds].sort()).toEqual(shown);
  expect(assignResult(choice)).toEqual({ groupIds, personIds });
});

const shareCases: (Case & { view: [groupIds: number[], personIds: number[]]; edit: [number[], number[]] })[] = [
  {
    name: 'a new choice may see until it is allowed to edit',
    steps: [tap(1), tap(2), give(2, Delete)],
    view: [[], [1]],
    edit: [[], [2]],
  },
  {
    name: 'whoever may do more than their group is listed beside it',
    tiles: {
      [keepers]: { selected: true, accessLevel: View },
      1: { selected: true, accessLevel: Delete },
      2: { selected: true, accessLevel: View },
    },
    steps: [],
    view: [[keepers], []],
    edit: [[], [1]],
  },
  {
    name: 'a lower level takes somebody out of a group that may edit',
    tiles: { [keepers]: { selected: true, accessLevel: Delete } },
    steps: [give(1, View)],
    view: [[], [1]],
    edit: [[], [2, 3]],
  },
  {
    name: 'with the group that may edit its right goes too',
    tiles: { [keepers]: { selected: true, accessLevel: Delete }, [coaches]: { selected: true, accessLevel: View } },
    steps: [tapGroup(keepers)],
    view: [[coaches], []],
    edit: [[], []],
  },
  {
    name: 'a right of their own outlives the groups',
    tiles: {
      [keepers]: { selected: true, accessLevel: View },
      [coaches]: { selected: true, accessLevel: View },
      3: { selected: true, accessLevel: Delete },
    },
    steps: [tapGroup(keepers)],
    view: [[coaches], []],
    edit: [[], [3]],
  },
  {
    name: 'a right of their own comes back when a group that gave more is let go',
    rules: { accessLevel: Delete },
    steps: [tap(1), give(1, View), tapGroup(keepers), tapGroup(keepers)],
    view: [[], [1]],
    edit: [[], []],
  },
  {
    name: 'whoever owns it gets no share, though a group has brought one',
    showShareAccess: true,
    tiles: {
      [keepers]: { selected: true, accessLevel: View },
      5: { selected: true, assigned: true, accessLevel: View },
    },
    steps: [],
    view: [[keepers], []],
    edit: [[], []],
  },
  {
    name: 'whoever may neither see nor edit is not listed',
    tiles: { 1: { selected: true, accessLevel: NoAccess } },
    steps: [],
    view: [[], []],
    edit: [[], []],
  },
];

it.each(shareCases)('$name', ({ view, edit, ...rest }) => {
  const { viewAccess, editAccess } = shareResult(play(rest));
  expect([viewAccess.groupIds, viewAccess.personIds]).toEqual(view);
  expect([editAccess.groupIds, editAccess.personIds]).toEqual(edit);
});

const boxCases: (Pick<Case, 'name' | 'tiles'> & { isTicked: boolean })[] = [
  { name: 'one of two is left', tiles: { 1: { selected: true } }, isTicked: false },
  { name: 'both are chosen', tiles: { 1: { selected: true }, 2: { selected: true } }, isTicked: true },
  { name: 'the one left is locked', tiles: { 1: { selected: true }, 2: { disabled: true } }, isTicked: true },
  { name: 'both are locked', tiles: { 1: { disabled: true }, 2: { disabled: true } }, isTicked: false },
];

it.each(boxCases)('the box for all when $name: $isTicked', ({ tiles, isTicked }) => {
  const choice = startChoice(emptyChoice, dataOf({ tiles }));
  expect(areAllChosen(choice, listed(choice, [], [1, 2]), { accessLevel: View })).toBe(isTicked);
});

it.each([false, true])('answers what it showed, whatever is tapped and filtered (one person: %s)', isSingle => {
  const random = dice(7);
  const some = (ids: number[]) => ids.filter(() => random(2));
  for (let run = 0; run < 300; run++) {
    const rules = { accessLevel: random(2) ? View : Delete, isMultipleChoiceNotAllowed: isSingle };
    const tiles = { [keepers]: { selected: !!random(2), accessLevel: View } };
    let choice = startChoice(emptyChoice, dataOf({ tiles }));
    for (let step = 0; step < 12; step++) {
      const chosenId = [...choice.selectedUserIds][random(choice.selectedUserIds.size)];
      const steps = [
        tap(1 + random(5)),
        tapGroup(random(2) ? keepers : coaches),
        tick(!!random(2), some([keepers, coaches]), some([1, 2, 3, 4, 5])),
        chosenId ? give(chosenId, random(2) ? View : Delete) : tap(1),
      ];
      choice = steps[random(steps.length)](choice, rules);
      expect(levelsAnswered(choice)).toEqual(levelsShown(choice));
      expect(peopleAnswered(choice)).toEqual(Object.keys(levelsShown(choice)).map(Number));
      for (const { id } of choice.allGroups.filter(({ id }) => !choice.selectedGroupIds.has(id))) {
        const after = tapGroup(id)(tapGroup(id)(choice, rules), rules);
        expect([...after.selectedUserIds].sort()).toEqual([...choice.selectedUserIds].sort());
      }
    }
  }
});

function play({ steps, rules, ...start }: Case) {
  const choice = startChoice(emptyChoice, dataOf(start));
  return steps.reduce((choice, step) => step(choice, { accessLevel: View, ...rules }), choice);
}

function dataOf({ tiles = {}, assigned, showShareAccess }: Partial<Case>): AssignPopupData {
  const members = [1, 2, 3, 4, 5].map(id => new MemberTileModel({ id, name: `Person ${id}`, ...tiles[id] }));
  const groups = [
    new GroupTile({ id: keepers, name: 'Keepers', personIds: [1, 2, 3], ...tiles[keepers] }),
    new GroupTile({ id: coaches, name: 'Coaches', personIds: [3, 4], ...tiles[coaches] }),
  ];
  return { members, groups, assigned: assigned && { groupIds: assigned }, showShareAccess };
}

function memberOf({ allMembers }: Choice, id: number) {
  return allMembers.find(member => member.id === id)!;
}

function listed({ allMembers, allGroups }: Choice, groupIds: number[], personIds: number[]): Listed {
  return {
    groups: allGroups.filter(({ id }) => groupIds.includes(id)),
    members: allMembers.filter(({ id }) => personIds.includes(id)),
  };
}

function levelsShown({ allMembers, selectedUserIds }: Choice) {
  const chosen = allMembers.filter(({ id }) => selectedUserIds.has(id));
  return Object.fromEntries(chosen.map(({ id, accessLevel }) => [id, accessLevel]));
}

function levelsAnswered(choice: Choice) {
  const { viewAccess, editAccess } = shareResult(choice);
  return Object.fromEntries([
    ...reach(viewAccess, choice).map(id => [id, View]),
    ...reach(editAccess, choice).map(id => [id, Delete]),
  ]);
}

function peopleAnswered(choice: Choice) {
  return [...new Set(reach(assignResult(choice), choice))].sort();
}

/** Everybody whom the server would find behind these ids. */
function reach({ groupIds, personIds }: Assign, { allGroups }: Choice) {
  const groups = allGroups.filter(({ id }) => groupIds.includes(id));
  return [...personIds, ...groups.flatMap(({ personIds }) => personIds!)];
}

/** The same numbers in every run. */
function dice(seed: number) {
  return (sides: number) => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed % sides;
  };
}
