import { FormControl, FormGroup } from '@angular/forms';
import { AssigneeRowsPipe } from './assignee-rows.pipe';
import { CheckValueInGroupPipe } from './check-value-in-group.pipe';
import { ContainInPropertyPipe } from './contain-in-property.pipe';
import { DateFormatPipe } from './date-format.pipe';
import { FilterBySearchPipe } from './filter-by-search.pipe';
import { GetAvailabilityColorPipe } from './get-availability-color.pipe';
import { GetLettersPipe } from './get-letters.pipe';
import { GroupByPipe } from './group-by.pipe';
import { ReduceContentPipe } from './reduce-content.pipe';
import { WherePipe } from './where.pipe';
import { AssigneeRowKind, AvailabilityStatus } from '~/core/enums/people';
import dayjs from '~/core/helpers/dayjs';

it.each([
  ['  anna   maria schmidt ', 'am'],
  ['Bo', 'Bo'],
  ['Émile', 'Ém'],
  ['😀😎 🎈', '😀🎈'],
  ['x', 'x'],
  ['', ''],
  [null, ''],
  [' Anna\tLopez\n', 'An'],
])('the getLetters pipe shortens a name to two letters ("%s")', (name, letters) => {
  expect(new GetLettersPipe().transform(name)).toBe(letters);
});

it.each([
  ['the extraordinary team won', 'the extraor...'],
  ['extraordinary or unbelievable luck', 'extraor...  unbelie...'],
  ['short words only', 'short words only'],
  ['', undefined],
])(
  'the reduceContent pipe cuts off a text after its first long word, but keeps further long words ("%s")',
  (text, reduced) => {
    expect(new ReduceContentPipe().transform(text)).toBe(reduced);
  },
);

it('the dateFormat pipe formats date objects and Unix seconds, but no dates that are given as text', () => {
  const noon = dayjs('2026-03-02T12:00');
  const formatted = [noon.unix(), noon.toDate(), noon, '2026-03-02' as never, null, new Date(NaN)];
  expect(formatted.map(date => new DateFormatPipe().transform(date, 'D h a'))).toEqual([
    ...['2 12 pm', '2 12 pm', '2 12 pm'],
    ...['', '', ''],
  ]);
});

it('the groupBy pipe returns groups with a number as their key before all other groups', () => {
  const items = ['b', 10, 'a', 2, 'b', '__proto__'].map((key, id) => ({ id, of: { key } }));
  const groups = new GroupByPipe().transform(items, 'of.key');
  expect(groups.map(({ key, value }) => [key, value.map(item => item.id)])).toEqual([
    ['2', [3]],
    ['10', [1]],
    ['b', [0, 4]],
    ['a', [2]],
    ['__proto__', [5]],
  ]);
});

it('the where pipe filters a list by a function, by a field or by a value', () => {
  const items = [{ count: 0 }, { count: 1 }, { count: null }];
  const where = new WherePipe();
  expect(where.transform(items, ['count', 0])).toEqual([items[0]]);
  expect(where.transform(items, item => item.count)).toEqual([items[1]]);
  expect(where.transform([1, 2, 1], 1)).toEqual([1, 1]);
  expect(where.transform([0, 1], 0)).toEqual([0, 1]);
});

it('the containInProperty pipe keeps only the items that contain the given id in their list of ids', () => {
  const items = [{ of: { ids: [1, 2] } }, { of: { ids: [3] } }, { of: null }, { of: { ids: 'a 1' } }];
  expect(new ContainInPropertyPipe().transform(items, ['of.ids', 1])).toEqual([items[0]]);
});

it('the filterBySearch pipe searches in the given fields, regardless of upper and lower case', () => {
  const people = [{ name: 'Anna', tags: ['Goal', 'Keeper'] }, { name: 'goalie' }, {}];
  const filter = new FilterBySearchPipe();
  expect(filter.transform(people, 'GOAL')).toEqual([people[1]]);
  expect(filter.transform(people, { name: 'goal, k' }, ['name', 'tags'])).toEqual([people[0]]);
  expect(filter.transform(people, '')).toBe(people);
});

it('the getAvailabilityColor pipe returns gray for people who are offline', () => {
  const { Available, DoNotDisturb, None } = AvailabilityStatus;
  const people = new Map([Available, DoNotDisturb, None].map((status, index) => [index + 1, status]));
  const colors = [1, 2, 3, 4].map(id => new GetAvailabilityColorPipe().transform(people, id));
  expect(colors).toEqual(['green', 'red', undefined, 'gray']);
});

it('the assigneeRows pipe hides the groups and members below a collapsed heading', () => {
  const { GroupLabel, Groups, MemberLabel, Members, Search } = AssigneeRowKind;
  const rows = [
    { id: 1, type: Groups },
    { id: 2, type: GroupLabel, expanded: false },
    { id: 3, type: Groups },
    { id: 4, type: Search },
    { id: 5, type: MemberLabel, expanded: true },
    { id: 6, type: Members },
  ];
  expect(new AssigneeRowsPipe().transform(rows).map(row => row.id)).toEqual([2, 4, 5, 6]);
});

it('the checkValueInGroup pipe also finds filled-in fields in nested form groups', () => {
  const address = new FormGroup({ city: new FormControl('Bergen'), zip: new FormControl('') });
  const form = new FormGroup({ name: new FormControl(''), address });
  const check = (...names: string[]) => new CheckValueInGroupPipe().transform(form, names);
  expect([check(), check('address'), check('city'), check('name'), check('zip')]).toEqual([
    true,
    true,
    true,
    false,
    false,
  ]);
  expect(new CheckValueInGroupPipe().transform(new FormGroup({}))).toBe(false);
});
