/** A picture's size as its text gives it; a side that it doesn't is unknown. */
export function statedSize(image: Element) {
  const sideOf = (name: string) => Number(image.getAttribute(name)) || undefined;
  return { width: sideOf('width'), height: sideOf('height') };
}
