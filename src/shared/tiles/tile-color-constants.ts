export const TileColorConstants = {
  /** An event without a colour of its own. */
  defaultBackgroundColor: '#71A8E5',
  /** Text on an event's colour. */
  defaultColor: '#ffffff',
} as const;
