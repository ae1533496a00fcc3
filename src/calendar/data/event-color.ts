import { CalendarEventType } from '~/core/enums/calendar';
import type { CalendarEventFields } from '~/core/models/calendar-event-fields';
import { TileColorConstants } from '~/shared/tiles/tile-color-constants';

const defaultColors: Partial<Record<CalendarEventType, string>> = {
  [CalendarEventType.Private]: TileColorConstants.defaultBackgroundColor,
  [CalendarEventType.KeyEvent]: '#ff9800',
};

/** Returns the event's own colour if it is a valid hex colour, otherwise the default colour of the event's type. */
export function getEventColor({ color, type }: Pick<CalendarEventFields, 'color' | 'type'>) {
  return color && /^#[\da-f]{6}$/i.test(color) ? color : defaultColors[type];
}
