/** The client's page in the phone's store, where it is updated. */
export abstract class AppStorePage {
  abstract open(): Promise<void>;
}
