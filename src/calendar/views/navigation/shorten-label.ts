const maxLabelLength = 16;

export function shortenLabel(label: string) {
  return label.length > maxLabelLength ? `${label.slice(0, maxLabelLength)}...` : label;
}
