import { QuizDateFilters } from './quiz-date-filters';
import { setQuizSettingsValidators } from './settings-validators';
import { QuizFormService } from '../../data/forms/quiz-form.service';
import { Quiz } from '../../data/quiz/quiz';
import dayjs from '~/core/helpers/dayjs';

const forms = new QuizFormService();
const day = (date: string) => dayjs(date);

beforeEach(() => vi.useFakeTimers({ now: new Date('2026-12-03T16:42:10') }));
afterEach(() => vi.useRealTimers());

function createForm(fields: object) {
  const form = forms.createQuizFormGroup(new Quiz({ name: 'Corners', maxAttempts: 1, minPassScore: 0 }));
  form.patchValue(fields);
  setQuizSettingsValidators(form, forms);
  return form;
}

/** Returns the errors of the form and of its fields, by name. */
function findErrors(fields: object) {
  const form = createForm(fields);
  const errors = Object.entries({ ...form.controls, form }).map(([name, control]) => [name, control.errors]);
  return Object.fromEntries(errors.filter(([, error]) => error));
}

it.each([
  ['no dates', {}],
  ['an end today without a time, which means midnight', { endDate: day('2026-12-03') }],
  ['start and end on the same day', { startDate: day('2026-12-07'), endDate: day('2026-12-07') }],
])('the quiz settings show no error for dates that aren’t in the past (%s)', (_, fields) => {
  expect(findErrors(fields)).toEqual({});
});

it.each<[string, object, object]>([
  ['an end yesterday', { endDate: day('2026-12-02') }, { endDate: { endDateError: true } }],
  [
    'an end earlier today',
    { endDate: day('2026-12-03'), endTime: day('2026-12-01T16:00') },
    { endTime: { endTimeError: true } },
  ],
  [
    'an end before the start on the same day',
    {
      startDate: day('2026-12-07'),
      startTime: day('2026-12-01T18:00'),
      endDate: day('2026-12-07'),
      endTime: day('2026-12-01T10:00'),
    },
    { form: { endsBeforeStart: true } },
  ],
  ['101 attempts', { maxAttempts: 101 }, { maxAttempts: { max: { max: 100, actual: 101 } } }],
])(
  'the quiz settings reject an end in the past or before the start, and more than 100 attempts (%s)',
  (_, fields, errors) => {
    expect(findErrors(fields)).toEqual(errors);
  },
);

it.each([
  ['yesterday', '2026-12-02', { isStartOffered: false, isEndOffered: false }],
  ['today, before the start', '2026-12-03', { isStartOffered: true, isEndOffered: false }],
  ['the day of the start', '2026-12-07', { isStartOffered: true, isEndOffered: true }],
  ['the day of the end', '2026-12-11', { isStartOffered: true, isEndOffered: true }],
  ['the day after the end', '2026-12-12', { isStartOffered: false, isEndOffered: true }],
])('the date pickers of a quiz offer no past days, and no end before the start (%s)', (_, date, expected) => {
  const form = createForm({ startDate: day('2026-12-07T14:30'), endDate: day('2026-12-11T09:00') });
  const isStartOffered = QuizDateFilters.startDateFilter(day(date), form);
  const isEndOffered = QuizDateFilters.endDateFilter(day(date), form);
  expect({ isStartOffered, isEndOffered }).toEqual(expected);
});

it('the end date of a quiz limits its start date picker only after a start date was selected', () => {
  const form = createForm({ endDate: day('2026-12-05') });
  expect(QuizDateFilters.startDateFilter(day('2026-12-20'), form)).toBe(true);
});
