export const TileColorConstants = {
  /** An event without a colour of its own. */
  defaultBackgroundColor: '#71A8E5',
  /** Text on an event's colour. */
  defaultColor: '#ffffff',
} as const;

/** What can be read on an event's colour. */
export function textColor(background?: string) {
  const { defaultBackgroundColor, defaultColor } = TileColorConstants;
  return background === '#ffffff' ? defaultBackgroundColor : defaultColor;
}
