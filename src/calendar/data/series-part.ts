/** Which dates of a repeating event to change: the open one, all, or the open one and all later ones. */
export type SeriesPart = 'date' | 'series' | 'following';
