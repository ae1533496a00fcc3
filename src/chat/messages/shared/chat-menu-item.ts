export interface ChatMenuItem {
  /** Translated already. */
  title: string;
  clickHandler: () => void;
}
