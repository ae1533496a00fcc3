import { CalendarEventType } from '~/core/enums/calendar';
import type { CalendarEventFields } from '~/core/models/calendar-event-fields';
import { TileColorConstants } from '~/shared/tiles/tile-color-constants';

const defaultColors: Partial<Record<CalendarEventType, string>> = {
  [CalendarEventType.Private]: TileColorConstants.defaultBackgroundColor,
  [CalendarEventType.KeyEvent]: '#ff9800',
};

/** Its own, or that of its type when it has none that can be read. */
export function getEventColor({ color, type }: Pick<CalendarEventFields, 'color' | 'type'>) {
  return color && /^#[\da-f]{6}$/i.test(color) ? color : defaultColors[type];
}
