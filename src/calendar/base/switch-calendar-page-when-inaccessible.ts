import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Store, select } from '@ngxs/store';
import {
  SetCalendarBaseViewModeAndGetData,
  SetKeyEventsBaseViewModeAndGetData,
} from '../data/navigation/calendar-base-layout.actions';
import { CalendarBaseLayoutSelectors } from '../data/navigation/calendar-base-layout.selectors';
import { CalendarKind } from '~/core/enums/calendar';
import { FeatureKind } from '~/core/enums/features';
import { FeaturePermissionSelectors } from '~/frame/data/feature-permission.selectors';
import { canOpenFeature } from '~/frame/data/feature-rules';
import { PrimaryMenuItemsSelectors } from '~/frame/data/primary-menu-items.selectors';
import { leavePageWhenInaccessible } from '~/frame/shell/data/leave-page-when-inaccessible';

/** If the user loses access to the calendar, opens the page "Key events" instead, and vice versa. */
export function switchCalendarPageWhenInaccessible() {
  const store = inject(Store);
  const translate = inject(TranslateService);
  const kind = select(CalendarBaseLayoutSelectors.calendarBaseViewMode);
  const labels = select(PrimaryMenuItemsSelectors.labels);
  const viewer = select(FeaturePermissionSelectors.viewer);
  const canViewCalendar = select(FeaturePermissionSelectors.canViewCalendar);
  const canViewKeyEvents = select(FeaturePermissionSelectors.canViewKeyEvents);
  const isCalendarShown = () => kind() === CalendarKind.Calendar;

  const canViewShownPage = () => (isCalendarShown() ? canViewCalendar() : canViewKeyEvents());
  const canOpenAnyPage = () => canOpenFeature(FeatureKind.Calendar, viewer());

  leavePageWhenInaccessible({
    // If the user may open neither calendar nor key events, `leaveFeatureWhenInaccessible` leaves the feature instead.
    isAccessible: () => canViewShownPage() || !canOpenAnyPage(),
    name: () => (isCalendarShown() ? labels().get(FeatureKind.Calendar) : translate.instant('KEY_EVENTS.KEY_EVENTS')),
    leave: () =>
      store.dispatch(
        isCalendarShown() ? new SetKeyEventsBaseViewModeAndGetData() : new SetCalendarBaseViewModeAndGetData(),
      ),
  });
}
