export interface DevicePosition {
  coords: { latitude: number; longitude: number };
}

export abstract class DeviceLocation {
  /**
   * Resolves to the geographic position of the device. If the first attempt times out, tries again with `retryOptions`.
   */
  abstract currentPosition(
    firstOptions: PositionOptions,
    retryOptions: PositionOptions,
    toError: (failure: Partial<GeolocationPositionError>) => Error,
  ): Promise<DevicePosition>;
}
