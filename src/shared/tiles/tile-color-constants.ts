export const TileColorConstants = {
  /** An event without a colour of its own. */
  defaultBackgroundColor: '#71A8E5',
  /** Text on an event's colour. */
  defaultColor: '#ffffff',
} as const;

const darkColor = '#16191d';

/** What can be read on an event's colour. */
export function textColor(background?: string) {
  const { defaultBackgroundColor, defaultColor } = TileColorConstants;
  // Above this luminance white has a contrast of less than 4.5.
  return luminanceOf(background || defaultBackgroundColor) > 0.183 ? darkColor : defaultColor;
}

function luminanceOf(hexColor: string) {
  const [red, green, blue] = [1, 3, 5]
    .map(at => parseInt(hexColor.slice(at, at + 2), 16) / 255)
    .map(value => (value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4));
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}
