import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { catchError, firstValueFrom, map, of } from 'rxjs';
import { positionError, undetermined } from './position-failures';
import { withQuery } from '~/core/api/with-query';
import { BuildConfiguration } from '~/core/build/build-configuration';
import { DeviceLocation } from '~/native/device-location';

/** In decimal degrees. */
export interface Point {
  latitude: number;
  longitude: number;
}

export interface Position extends Point {
  address?: string;
}

interface GeocodingReply {
  results?: { formatted_address: string }[];
}

const precise: PositionOptions = { maximumAge: 60_000, timeout: 5_000, enableHighAccuracy: true };
const coarse: PositionOptions = { maximumAge: 60_000, timeout: 15_000, enableHighAccuracy: false };
/** Milliseconds after which a position goes without its address. */
const addressPatience = 10_000;
const earthRadius = 6_378_137;
const feetInMetre = 3.280839895;

@Injectable({ providedIn: 'root' })
export class LocationService {
  private readonly http = inject(HttpClient);
  private readonly device = inject(DeviceLocation);

  /** Where the device is. A rejection's message is meant for people. */
  async getPosition(): Promise<Position> {
    const position = await this.device.currentPosition(precise, coarse, positionError);
    if (!position?.coords) throw new Error(undetermined);
    const { latitude, longitude } = position.coords;
    const address = await firstValueFrom(this.addressOf({ latitude, longitude }));
    return address ? { latitude, longitude, address } : { latitude, longitude };
  }

  /** Along the earth's surface. */
  getDistance(from: Point, to: Point, measure: 'Metres' | 'Feet' = 'Metres') {
    const a =
      Math.sin(radians(to.latitude - from.latitude) / 2) ** 2 +
      Math.cos(radians(from.latitude)) *
        Math.cos(radians(to.latitude)) *
        Math.sin(radians(to.longitude - from.longitude) / 2) ** 2;
    const metres = 2 * Math.atan2(Math.sqrt(a), Math.sqrt(Math.max(0, 1 - a))) * earthRadius;
    return measure === 'Feet' ? metres * feetInMetre : metres;
  }

  private addressOf({ latitude, longitude }: Point) {
    const { geocodingOrigin, geocodingKey: key } = BuildConfiguration.settings;
    const url = withQuery(`${geocodingOrigin}/maps/api/geocode/json`, { latlng: `${latitude},${longitude}`, key });
    return this.http.get<GeocodingReply | null>(url, { timeout: addressPatience }).pipe(
      map(reply => reply?.results?.[0]?.formatted_address),
      catchError(() => of(undefined)),
    );
  }
}

function radians(degrees: number) {
  return (degrees * Math.PI) / 180;
}
