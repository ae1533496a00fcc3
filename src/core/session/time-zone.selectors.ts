import { createSelector } from '@ngxs/store';
import { TimeZoneService } from './time-zone.service';
import { TimeZoneState } from './time-zone.state';

/** Only lazy areas import this file: the country list needs the recurrence library. */
export class TimeZoneSelectors {
  static readonly timeZones = createSelector([TimeZoneState.timeZones], zones => zones);
  static readonly eventTimeZones = createSelector([TimeZoneState.eventTimeZones], zones => zones);
  static readonly eventTimeZonesLength = createSelector([TimeZoneState.eventTimeZones], zones => zones.length);

  static readonly countriesTimeZones = createSelector(
    [TimeZoneState.timeZones, TimeZoneState.search],
    (zones, search) => {
      const term = search.toLowerCase();
      return TimeZoneService.convertTimeZones(zones.filter(({ country }) => country?.toLowerCase().includes(term)));
    },
  );
}
