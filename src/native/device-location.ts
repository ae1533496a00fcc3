export interface DevicePosition {
  coords: { latitude: number; longitude: number };
}

export abstract class DeviceLocation {
  /** Asks a second time, with the options for a retry, when the first attempt takes too long. */
  abstract currentPosition(
    firstOptions: PositionOptions,
    retryOptions: PositionOptions,
    toError: (failure: Partial<GeolocationPositionError>) => Error,
  ): Promise<DevicePosition>;
}
