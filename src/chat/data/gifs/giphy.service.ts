import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import type { GiphyReply } from './giphy-reply';
import { type Query, withQuery } from '~/core/api/with-query';
import { BuildConfiguration } from '~/core/build/build-configuration';

/** Milliseconds; a "/giphy " message shows nowhere until its search has ended. */
const patience = 10_000;

/** The outside GIF service. */
@Injectable({ providedIn: 'root' })
export class GiphyService {
  private readonly http = inject(HttpClient);

  getGif(text: string) {
    return this.getGifs(text, 1);
  }

  getGifs(text: string, count: number) {
    return this.get('search', { q: text, limit: count });
  }

  getNextGifs(text: string, count: number, offset: number) {
    return this.get('search', { q: text, limit: count, offset });
  }

  getTrending(count: number) {
    return this.get('trending', { limit: count });
  }

  getNextTrending(count: number, offset: number) {
    return this.get('trending', { limit: count, offset });
  }

  private get(list: string, query: Query) {
    const { gifServiceOrigin, gifServiceKey } = BuildConfiguration.settings;
    const url = withQuery(`${gifServiceOrigin}/v1/gifs/${list}`, { api_key: gifServiceKey, ...query, rating: 'g' });
    return this.http.get<GiphyReply | null>(url, { timeout: patience });
  }
}
