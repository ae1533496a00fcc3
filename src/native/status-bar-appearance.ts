export abstract class StatusBarAppearance {
  /** Sets the colours of the phone's status bar. */
  abstract apply(): void;
}
