/** The image that a phone shows until the first page is ready. */
export abstract class LaunchScreen {
  abstract hide(): Promise<void>;
}
