export interface ChatMenuItem {
  /** The translated label. */
  title: string;
  clickHandler: () => void;
}
