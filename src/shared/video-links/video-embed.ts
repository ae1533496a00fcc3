/** A link, and how to show what it leads to. */
export interface VideoEmbed {
  /** A player's markup; the link itself where there is no video to play. */
  code: string;
  url: string;
  /** Only with a player: its size and its address. */
  width?: string;
  height?: string;
  src?: string;
}
