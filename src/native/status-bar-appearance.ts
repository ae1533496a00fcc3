export abstract class StatusBarAppearance {
  abstract apply(): void;
}
