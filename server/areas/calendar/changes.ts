import { FeatureKind } from '../../../src/core/enums/features';
import { isKeyEvent, talkingIdsOf, toEvent, type CalendarEvent } from '../../data/calendar/events';
import { readerIdsOf } from '../../data/calendar/readers';
import type { World } from '../../data/world';
import type { Service } from '../../service';
import { admit, announce, dismiss } from '../chat/changes';

// What the others learn of a change: those who see the event, each as they see it.

const pushes = {
  created: ['CreateCalendarEvent', 'CreateKeyEvent'],
  subEventCreated: ['CreateItineraryEventsCalendar', 'CreateItineraryEventsKeyEvent'],
  changed: ['UpdateCalendarEvent', 'UpdateKeyEvent'],
  dateChanged: ['UpdateOccurrenceCalendarEvent', 'UpdateOccurrenceKeyEvent'],
  dateRemoved: ['DeleteOccurrenceCalendarEvent', 'DeleteOccurrenceKeyEvent'],
  cut: ['DeleteOccurrencesFromCurrentCalendarEvent', 'DeleteOccurrencesFromCurrentKeyEvent'],
} as const;

export function tell(
  { world, hub }: Service,
  change: keyof typeof pushes,
  event: CalendarEvent,
  readerIds = readerIdsOf(world, event),
) {
  hub.sendEach(readerIds, pushes[change][Number(isKeyEvent(event))], id => toEvent(world, event, id));
}

const without = (ids: number[], others: number[]) => ids.filter(id => !others.includes(id));

/** The series that takes over may be for other people. */
export function tellSplit(service: Service, old: CalendarEvent, next: CalendarEvent) {
  const { world, hub } = service;
  const [before, after] = [old, next].map(half => readerIdsOf(world, half));
  const lost = without(before, after);
  const name = isKeyEvent(next) ? 'UpdateOccurrencesFromCurrentKeyEvent' : 'UpdateOccurrencesFromCurrentCalendarEvent';
  hub.sendEach(without(before, lost), name, id => [old, next].map(half => toEvent(world, half, id)));
  tell(service, 'cut', old, lost);
  tell(service, 'created', next, without(after, before));
}

export function tellDeleted({ hub }: Service, event: CalendarEvent, readerIds: number[]) {
  hub.send(readerIds, isKeyEvent(event) ? 'DeleteKeyEvent' : 'DeleteCalendarEvent', event.id);
}

/** Some of the dates that were changed singly went with a change of their series. Here their guests hear of it. */
export function tellLostDates(service: Service, series: CalendarEvent, changedDates: CalendarEvent[]) {
  const { world } = service;
  for (const date of changedDates.filter(date => !world.events.includes(date))) {
    tellDeleted(service, date, without(readerIdsOf(world, date), readerIdsOf(world, series)));
  }
}

/** What others know of an event before it changes. */
export const knownOf = (world: World, event: CalendarEvent) => ({
  title: event.title,
  readerIds: readerIdsOf(world, event),
});

/** For those who no longer see it, it is gone. */
export function tellChanged(
  service: Service,
  event: CalendarEvent,
  former: Partial<ReturnType<typeof knownOf>>,
  change: 'changed' | 'dateChanged' = 'changed',
) {
  tellDeleted(service, event, without(former.readerIds ?? [], readerIdsOf(service.world, event)));
  tell(service, change, event);
  followEvent(service, event, former.title);
}

/** An event's chat is for its people, and has its name unless somebody gave it another. */
function followEvent(service: Service, event: CalendarEvent, formerTitle?: string) {
  const conversation = service.world.conversations.find(
    ({ featureType, featureId }) => featureType === FeatureKind.Calendar && featureId === event.id,
  );
  if (!conversation) return;
  const ids = talkingIdsOf(service.world, event);
  const [missing, gone] = [without(ids, conversation.personIds), without(conversation.personIds, ids)];
  const isRenamed = conversation.title === formerTitle && formerTitle !== event.title;
  if (isRenamed) conversation.title = event.title;
  conversation.groupIds = event.groupIds;
  if (gone.length) dismiss(service, conversation, gone);
  if (missing.length) admit(service, conversation, missing);
  if (isRenamed || gone.length || missing.length) announce(service, conversation);
}
