import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, map, of } from 'rxjs';
import { withQuery } from '~/core/api/with-query';
import { BuildConfiguration } from '~/core/build/build-configuration';

interface SearchReply {
  results?: { address: { freeformAddress: string; countryCodeISO3: string } }[];
}

/** Points, ranges of house numbers, places and streets. */
const kinds = 'PAD,Addr,Geo,Str';
const limits = {
  limit: 10,
  countrySet: 'US',
  language: 'en-US',
  extendedPostalCodesFor: kinds,
  idxSet: kinds,
};
/** Milliseconds; by then the person has typed on. */
const patience = 10_000;

/** The outside address search. */
@Injectable({ providedIn: 'root' })
export class TomTomApiService {
  private readonly http = inject(HttpClient);
  private key = '';

  setKey(key: string) {
    this.key = key;
  }

  /** Finds nothing before there is a key. */
  getRelevantAddresses(term: string): Observable<string[]> {
    if (!this.key) return of([]);
    const path = `${BuildConfiguration.settings.addressSearchOrigin}/search/2/search/${encodeURIComponent(term)}.json`;
    return this.http
      .get<SearchReply | null>(withQuery(path, { ...limits, key: this.key }), { timeout: patience })
      .pipe(map(reply => (reply?.results ?? []).map(({ address }) => textOf(address))));
  }
}

function textOf({ freeformAddress, countryCodeISO3 }: { freeformAddress: string; countryCodeISO3: string }) {
  return `${freeformAddress}, ${countryCodeISO3}`;
}
