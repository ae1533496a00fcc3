import { TestBed } from '@angular/core/testing';
import { switchCalendarPageWhenInaccessible } from './switch-calendar-page-when-inaccessible';
import { CalendarParentState, calendarChildStates } from '../data/calendar-parent.state';
import { SetCalendarBaseViewMode } from '../data/navigation/calendar-base-layout.actions';
import { CalendarBaseLayoutSelectors } from '../data/navigation/calendar-base-layout.selectors';
import { AccessFlag, PermissionSection } from '~/core/enums/access';
import { CalendarKind } from '~/core/enums/calendar';
import { PlatformState } from '~/core/layout/platform.state';
import { PrimaryMenuState } from '~/core/menu/primary-menu.state';
import { CurrentUser } from '~/core/models/current-user';
import { ProgramFeatures } from '~/core/models/program-features';
import { FeatureState } from '~/core/session/features.state';
import { TimeZoneState } from '~/core/session/time-zone.state';
import { NotificationsByFeatureState } from '~/notifications/notifications-by-feature.state';
import { setUpSignedInUser } from '~/testing/signed-in-user';

const { CalendarModule, CalendarViewKeyEventsSection } = PermissionSection;
const { Calendar, KeyEvents } = CalendarKind;

/** Opens the calendar or the page "Key events", then changes the user's access rights and the team's settings. */
function changeAccess(shownView: CalendarKind, accessibleSections: PermissionSection[], isCalendarEnabled = true) {
  const { store, patchStore, getErrorToasts } = setUpSignedInUser([
    CalendarParentState,
    ...calendarChildStates,
    FeatureState,
    NotificationsByFeatureState,
    PlatformState,
    PrimaryMenuState,
    TimeZoneState,
  ]);
  const setAccess = (sections: PermissionSection[], calendarEnabled: boolean) => {
    const accesses = sections.map(feature => ({ feature, access: AccessFlag.View }));
    const { authState } = store.snapshot();
    const current = new CurrentUser({ id: 1, programIds: [1], currentProgramId: 1, accesses });
    patchStore({
      authState: { currentUserState: { ...authState.currentUserState, current } },
      featureState: { feature: new ProgramFeatures({ programId: 1, calendarEnabled }) },
    });
    TestBed.tick();
  };
  store.dispatch(new SetCalendarBaseViewMode(shownView));
  setAccess([CalendarModule, CalendarViewKeyEventsSection], true);
  TestBed.runInInjectionContext(switchCalendarPageWhenInaccessible);
  TestBed.tick();
  expect(getErrorToasts()).toEqual([]);
  setAccess(accessibleSections, isCalendarEnabled);
  return { getErrorToasts, getShownView: () => store.selectSnapshot(CalendarBaseLayoutSelectors.calendarBaseViewMode) };
}

it.each([
  ['from the key events to the calendar', KeyEvents, [CalendarModule], Calendar],
  ['from the calendar to the key events', Calendar, [CalendarViewKeyEventsSection], KeyEvents],
])(
  'the calendar page switches to the key events if the user loses access to the calendar, and vice versa (%s)',
  (...row) => {
    const [, shownView, accessibleSections, expectedView] = row;
    const { getErrorToasts, getShownView } = changeAccess(shownView, accessibleSections);
    expect(getShownView()).toBe(expectedView);
    expect(getErrorToasts()).toHaveLength(1);
  },
);

it.each([
  ['without access rights', KeyEvents, [], true],
  ['calendar disabled for the team', Calendar, [CalendarViewKeyEventsSection], false],
])(
  'a user who loses access to both the calendar and the key events isn’t sent from one to the other (%s)',
  (...row) => {
    const [, shownView, accessibleSections, isCalendarEnabled] = row;
    const { getErrorToasts, getShownView } = changeAccess(shownView, accessibleSections, isCalendarEnabled);
    expect(getShownView()).toBe(shownView);
    expect(getErrorToasts()).toEqual([]);
  },
);
