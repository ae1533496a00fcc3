/** A zip that somebody has asked for. It stays after its operation has left their list. */
export interface Archive {
  id: number;
  guid: string;
  personId: number;
  name: string;
  bytes: Buffer;
  isReady: boolean;
  isListed: boolean;
}

/** A document that is being cut into slides. */
export interface Parse {
  id: number;
  personId: number;
  /** The pictures' paths; none when the document can't be read. */
  slides: string[];
  questionsUntilDone: number;
}
