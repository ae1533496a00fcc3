/** The file manager's slices ask for their REST service by this name; the feature that shows files provides it. */
export abstract class FileManagerApiService {}
