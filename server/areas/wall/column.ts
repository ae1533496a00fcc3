import { CalendarType } from '../../../src/core/enums/calendar';
import type { UpcomingEventsReply } from '../../../src/wall/data/features-column/upcoming-events-reply';
import { actionItemsOf } from '../../data/wall/action-items';
import { upcomingEventsOf } from '../../data/wall/upcoming-events';
import type { Area } from '../../service';
import type { Wire } from '../../wire';

const kinds = {
  Inner: CalendarType.System,
  Google: CalendarType.Google,
  Outlook: CalendarType.Microsoft,
};

/** What stands beside the posts. */
export const column: Area = (api, { world }) => {
  api.get('/PersonWallNotification', ({ person }) => actionItemsOf(world, person));

  for (const [name, type] of Object.entries(kinds)) {
    api.get(`/CalendarUpcomingEvent/GetUpcoming${name}Events`, ({ person }): Wire<UpcomingEventsReply> => ({
      programId: person.currentProgramId,
      upcomingEvents: upcomingEventsOf(world, person, type),
    }));
  }
};
