export enum EditorToolbarItem {
  Separator = 1,
  Bold = 2,
  FontSize = 3,
  Italic = 4,
  JustifyCenter = 5,
  JustifyLeft = 6,
  JustifyRight = 7,
  Menu = 8,
  MenuFontProperties = 9,
  MenuJustify = 10,
  OrderedList = 11,
  Strikethrough = 12,
  Table = 13,
  Underline = 14,
  UnorderedList = 15,
}

/**
 * A toolbar item, or a list of items behind a "+" button. Items are numbers instead of enum values, because features
 * can add items of their own.
 */
export type ToolbarEntry = number | readonly ToolbarEntry[];
