import { Injectable } from '@angular/core';
import { DeviceLocation } from '../device-location';

const timeout = 3;

@Injectable()
export class WebDeviceLocation extends DeviceLocation {
  async currentPosition(
    firstOptions: PositionOptions,
    retryOptions: PositionOptions,
    toError: (failure: Partial<GeolocationPositionError>) => Error,
  ) {
    if (!navigator.geolocation) throw toError({});
    return requestGeographicPosition(firstOptions)
      .catch((failure: GeolocationPositionError) => {
        if (failure.code === timeout) return requestGeographicPosition(retryOptions);
        throw failure;
      })
      .catch((failure: GeolocationPositionError) => {
        throw toError(failure);
      });
  }
}

function requestGeographicPosition(options: PositionOptions) {
  return new Promise<GeolocationPosition>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(resolve, reject, options),
  );
}
