/** Of a repeating event: the open date alone, all its dates, or the open one and those after it. */
export type SeriesPart = 'date' | 'series' | 'following';
