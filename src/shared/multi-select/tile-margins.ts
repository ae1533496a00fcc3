/** The gaps between the tiles of a grid, in pixels. */
export const TileMargins = { horizontal: 12, vertical: 10 };
