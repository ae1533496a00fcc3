import { OrderByPipe } from './order-by.pipe';
import dayjs from '~/core/helpers/dayjs';

const day = (date: string) => dayjs(date);

describe('orderBy', () => {
  const cases: [what: string, values: unknown[], sorted: unknown[]][] = [
    ['texts: regardless of case and accents', ['b', 'C', 'Á', 'a'], ['a', 'Á', 'b', 'C']],
    ['digits in texts: as text', ['10', '9'], ['10', '9']],
    ['numbers, some of them as text: by value', [10, '9', 1], [1, '9', 10]],
    ['null: as an empty text', ['b', null, 'a'], [null, 'a', 'b']],
    ['booleans: true first', [false, true], [true, false]],
    ['Date objects: earlier ones first', [new Date(2), new Date(1)], [new Date(1), new Date(2)]],
    [
      'Day.js objects: later ones first',
      [day('2026-01-01'), day('2026-02-01')],
      [day('2026-02-01'), day('2026-01-01')],
    ],
    ['Day.js objects and texts: as texts', ['02/01/2026', day('2026-01-01')], [day('2026-01-01'), '02/01/2026']],
  ];

  it.each(cases)('the orderBy pipe sorts a list by the rule for the type of its values (%s)', (_, values, sorted) => {
    const items = values.map(value => ({ inner: { value } }));
    const order = (key: string) => new OrderByPipe().transform(items, key).map(item => item.inner.value);
    expect(order('inner.value')).toEqual(sorted);
    expect(order('-inner.value')).toEqual([...sorted].reverse());
  });

  it('in ascending order, the orderBy pipe puts items without the sorted field last', () => {
    const items = [{ id: 1 }, { id: 2, time: 5 }, { id: 3, time: 7 }];
    const ids = (order: string) => new OrderByPipe().transform(items, order).map(item => item.id);
    expect(ids('+time')).toEqual([2, 3, 1]);
    expect(ids('-time')).toEqual([1, 3, 2]);
  });

  it('the orderBy pipe compares items by the second key if the first one is equal', () => {
    const items = [
      { id: 1, isPinned: false, title: 'a' },
      { id: 2, isPinned: true, title: 'B' },
      { id: 3, isPinned: true, title: 'a' },
      { id: 4, isPinned: true, title: 'b' },
    ];
    const ids = (order: string[]) => new OrderByPipe().transform(items, order).map(item => item.id);
    expect(ids(['+isPinned', '+title'])).toEqual([3, 2, 4, 1]);
    expect(ids(['-isPinned', '+title'])).toEqual([1, 3, 2, 4]);
  });

  it('without a field name, the orderBy pipe sorts capital letters before small ones', () => {
    const items = Object.freeze(['b', 'B', 'a', 10, 9]) as (string | number)[];
    expect(new OrderByPipe().transform(items)).toEqual([10, 9, 'B', 'a', 'b']);
    expect(new OrderByPipe().transform(items, '-')).toEqual(['b', 'a', 'B', 9, 10]);
  });
});
