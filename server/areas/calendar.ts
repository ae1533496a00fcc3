import { FeatureKind } from '../../src/core/enums/features';
import { conversationsOf } from '../data/chat/conversations';
import { list, read, whole } from '../input';
import type { Area } from '../service';

export const calendar: Area = (api, { world }) => {
  /** An event is for the members of its conversation. */
  api.post('/CalendarEvent/GetEventsByIds', ({ person, body }) => {
    const { ids } = read(body, { ids: list(whole) });
    const ownIds = conversationsOf(world, person.id)
      .filter(({ featureType }) => featureType === FeatureKind.Calendar)
      .map(({ featureId }) => featureId);
    return world.events.filter(({ id }) => ids.includes(id) && ownIds.includes(id));
  });
};
