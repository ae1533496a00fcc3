/** Somebody in one of the lists of a board. */
export interface ListedPerson {
  personId: number;
  name: string;
  photo?: string | null;
}
