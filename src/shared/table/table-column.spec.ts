import { getSelectAllState, sortRowsByText } from './table-column';

const rows = [{ id: 1, name: 'b' }, { id: 2, name: 'C' }, { id: 3 }, { id: 4, name: 'B' }, { id: 5, name: 'Á' }];

it.each([
  ['ascending', true, [3, 5, 1, 4, 2]],
  ['descending', false, [2, 1, 4, 5, 3]],
])('a table sorts its rows by name without regard to case and accents (%s)', (_, isAscending, ids) => {
  expect(sortRowsByText(rows, row => row.name, isAscending).map(({ id }) => id)).toEqual(ids);
});

it.each([
  ['all listed rows selected', rows, [1, 2, 3, 4, 5, 9], 'all'],
  ['one listed row selected', rows, [1, 7, 8, 9], 'some'],
  ['no listed row selected', rows, [9], 'none'],
  ['empty list', [], [], 'none'],
])(
  'the "select all" checkbox shows whether all, some or none of the listed rows are selected (%s)',
  (_, listed, ids, state) => {
    expect(getSelectAllState(listed, new Set(ids))).toBe(state);
  },
);
