/** This app's page in the phone's app store, where the user can update the app. */
export abstract class AppStorePage {
  /** Opens the page of this app in the phone's app store. */
  abstract open(): Promise<void>;
}
