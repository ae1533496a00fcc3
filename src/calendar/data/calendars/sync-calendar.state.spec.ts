import type { CalendarRedirectionModel } from './calendar-redirection';
import * as CalendarSyncActions from './calendar-sync.actions';
import { CalendarSyncSelectors } from './calendar-sync.selectors';
import { SyncCalendarState } from './sync-calendar.state';
import { UpdateCalendarEventsFromCalendar } from '../events/calendar-events.actions';
import { AppConstants } from '~/core/build/app-constants';
import { CalendarType } from '~/core/enums/calendar';
import { Calendar } from '~/core/models/calendar';
import { ImportedCalendar } from '~/core/models/imported-calendar';
import * as HubActions from '~/hub/hub.actions';
import { setUpSignedIn } from '~/testing/signed-in';

const { Google, Microsoft, System } = CalendarType;
const own = new Calendar({ id: 1, name: 'Harbour Juniors', calendarType: System, color: '#71A8E5', isHidden: false });
const family = new Calendar({ id: 2, name: 'Family', calendarType: Google, email: 'b@mail.example', googleId: 'f' });
const work = new Calendar({ id: 3, name: 'Work', calendarType: Google, email: 'b@mail.example', googleId: 'w' });
const office = new Calendar({ id: 4, name: 'Office', calendarType: Microsoft, email: 'a@mail.example' });
const offered = [family, work].map(({ name, googleId }) => new ImportedCalendar({ name, googleId }));
const { appId } = AppConstants;

function start() {
  const session = setUpSignedIn([SyncCalendarState]);
  const { store, answer, types, dispatched } = session;
  store.dispatch(new CalendarSyncActions.GetListOfCalendars());
  answer('CalendarList', [own, family, work, office]);
  const before = dispatched.length;
  /** Whether the action succeeded, once its requests have their answers. */
  const send = (action: object) => {
    const outcome = { hasFailed: false };
    store.dispatch(action).subscribe({ error: () => (outcome.hasFailed = true) });
    return outcome;
  };
  return {
    ...session,
    send,
    since: () => types().slice(before),
    names: () => store.selectSnapshot(CalendarSyncSelectors.allCalendars).map(({ name }) => name),
  };
}

const list = CalendarSyncActions.GetListOfCalendars.type;
const toast = '[ToastNotification] Show error toastr';

it.each<[string, object, string[]]>([
  [
    'a single calendar to import',
    new HubActions.HubCalendarsBroadcastImport([offered[0]], appId),
    [CalendarSyncActions.SaveSelectedCalendarsForAccount.type],
  ],
  [
    'several',
    new HubActions.HubCalendarsBroadcastImport(offered, appId),
    [CalendarSyncActions.OpenPopupToChooseWhichCalendarsToAdd.type],
  ],
  ['those of another window', new HubActions.HubCalendarsBroadcastImport(offered, 'another'), []],
  ['a refused sign-in', new HubActions.HubCalendarsBroadcastImportFailed(9, 'Refused', appId), [toast]],
  ['that of another window', new HubActions.HubCalendarsBroadcastImportFailed(9, 'Refused', 'another'), []],
  [
    'imported events from Google, for any window',
    new HubActions.HubCalendarsBroadcastSync([family], 'another'),
    [list, '[Calendar] Reset and get google events list'],
  ],
  [
    'such from Microsoft',
    new HubActions.HubCalendarsBroadcastSync([office], appId),
    [list, '[Calendar] Get list outlook events'],
  ],
  ['an import without calendars', new HubActions.HubCalendarsBroadcastSync([], appId), [list]],
  ['an import that goes on', new HubActions.HubCalendarBroadcastImportProgressSync(0.998), []],
  ['one that is through', new HubActions.HubCalendarBroadcastImportProgressSync(0.999), [list]],
  ['one that has failed', new HubActions.HubCalendarSyncFailed('No access'), [toast, list]],
])('answers %s', (_, push, expected) => {
  const { send, since } = start();
  send(push);
  expect(since().slice(1)).toEqual(expected);
});

it('spins for the account that was saved, until its events are there or have failed to come', () => {
  const { store, send, answer, names } = start();
  const importing = () =>
    store
      .selectSnapshot(CalendarSyncSelectors.syncCalendars)
      .filter(({ isImporting }) => isImporting)
      .map(({ name }) => name);
  send(new CalendarSyncActions.SaveSelectedCalendarsForAccount([]));
  answer(`Calendar/UpdateAccountCalendars?appId=${appId}`, [{ ...family, name: 'Home' }]);
  expect(names()).toEqual([own.name, office.name, 'Home']);
  expect(importing()).toEqual(['Home']);
  send(new HubActions.HubCalendarSyncFailed('No access'));
  answer('CalendarList', [own, office]);
  expect(importing()).toEqual([]);
});

it('makes no event of the next team in the calendar of the one before, also when the list does not come', () => {
  const { send, answer, names, workIn } = start();
  send(new CalendarSyncActions.CreateTheMissingSystemCalendarForTheCurrentPerson());
  workIn(2);
  answer(`Calendar?type=${System}&appId=${appId}`, own);
  send(new CalendarSyncActions.GetListOfCalendars());
  answer('CalendarList', null, 500);
  expect(names()).toEqual([]);
});

it.each([
  [{ isHidden: true }, undefined],
  [{ color: '#000000' }, '#000000'],
])('after %j it tells the events of the colour %s', (changes, newColor) => {
  const { send, answer, dispatched } = start();
  const changed = new Calendar({ ...own, ...changes });
  send(new CalendarSyncActions.UpdateCalendar(changed));
  answer('Calendar/UpdateCalendar', null);
  expect(dispatched.at(-1)).toEqual(new UpdateCalendarEventsFromCalendar(own.id, changed.isHidden, newColor));
});

it.each<[string, object, string]>([
  [
    'a change',
    new CalendarSyncActions.UpdateCalendar(new Calendar({ ...own, isHidden: true })),
    'Calendar/UpdateCalendar',
  ],
  [
    'the removal of an account',
    new CalendarSyncActions.DeleteAccountCalendars('b@mail.example'),
    'Calendar/DeleteAccountCalendars',
  ],
  [
    'the chosen calendars',
    new CalendarSyncActions.SaveSelectedCalendarsForAccount([]),
    `Calendar/UpdateAccountCalendars?appId=${appId}`,
  ],
  [
    'a new account',
    new CalendarSyncActions.AddPersonSyncCalendarWithSpecificType(Google),
    `Calendar?type=${Google}&appId=${appId}`,
  ],
])('says that %s was refused, and keeps the calendars', (_, action, path) => {
  const { store, send, answer, errorToasts } = start();
  const before = store.selectSnapshot(CalendarSyncSelectors.allCalendars);
  const outcome = send(action);
  answer(path, { message: 'Not now' }, 400);
  expect(outcome.hasFailed).toBe(true);
  expect(errorToasts()).toEqual(['Not now']);
  expect(store.selectSnapshot(CalendarSyncSelectors.allCalendars)).toEqual(before);
});

it('leads to the sign-in for a new account, in the window that was asked for', () => {
  const { send, answer, dispatched } = start();
  const model: CalendarRedirectionModel = { redirectUri: 'https://mail.example/', calendarId: 9 };
  send(new CalendarSyncActions.SetAuthorizePopupOptions('height=650'));
  send(new CalendarSyncActions.AddPersonSyncCalendarWithSpecificType(Google));
  answer(`Calendar?type=${Google}&appId=${appId}`, { id: 9, calendarType: Google });
  answer(`Calendar/GetRedirectUri?calendarType=${Google}&calendarId=9&appId=${appId}`, model);
  expect(dispatched.at(-1)).toEqual(
    new CalendarSyncActions.NavigateToAuthorizeByRedirectionModel(Google, model, 'height=650'),
  );
});
