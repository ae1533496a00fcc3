/** A person in the list of people or in a position on the board. */
export interface ListedPerson {
  personId: number;
  name: string;
  photo?: string | null;
}
