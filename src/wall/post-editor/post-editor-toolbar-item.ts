/** The values don't overlap with `EditorToolbarItem`, so that a toolbar can contain items of both enums. */
export enum PostEditorToolbarItem {
  Comment = 100,
  PositionsBoard = 101,
  Event = 102,
  File = 103,
  FileExt = 104,
  Hyperlink = 105,
  Image = 106,
  Menu = 107,
  Material = 108,
  Quiz = 109,
  Video = 110,
  DisableComments = 111,
}
