import { GiphyState } from './giphy.state';
import * as GiphyActions from '../giphy.actions';
import { setUpStore } from '~/testing/store';

const anItem = (title: string) => ({
  title,
  type: 'gif',
  username: '',
  url: `/page/${title}`,
  images: {
    original: { url: `/${title}.gif` },
    preview_gif: { url: `/${title}-small.gif` },
    downsized_large: { width: 200, height: 100 },
  },
});
const page = (...titles: string[]) => ({ data: titles.map(anItem) });

function setUp() {
  const { store, http, types } = setUpStore([GiphyState]);
  const ask = (action: object) => {
    store.dispatch(action);
    return http.expectOne(() => true);
  };
  const gifs = () => store.selectSnapshot(GiphyState.gifs);
  const errors = () => types().filter(type => type === GiphyActions.ServiceError.type).length;
  return { ask, gifs, errors, titles: () => gifs().map(({ title }) => title) };
}

describe('GiphyState', () => {
  it.each([
    [new GiphyActions.GetGifs('a&b', 15), 'search?api_key=&q=a%26b&limit=15&rating=g'],
    [new GiphyActions.GetNextGifs('goal', 15, 30), 'search?api_key=&q=goal&limit=15&offset=30&rating=g'],
    [new GiphyActions.GetTrendingGifs(15), 'trending?api_key=&limit=15&rating=g'],
    [new GiphyActions.GetNextTrendingGifs(15, 15), 'trending?api_key=&limit=15&offset=15&rating=g'],
  ])('asks the service for %o', (action, path) => {
    expect(setUp().ask(action).request.urlWithParams).toBe(`/v1/gifs/${path}`);
  });

  it('appends further pages, and begins anew with a search', () => {
    const { ask, gifs, titles } = setUp();
    ask(new GiphyActions.GetTrendingGifs(2)).flush(page('a', 'b'));
    ask(new GiphyActions.GetNextTrendingGifs(2, 2)).flush({ data: [anItem('c'), { title: 'no picture' }] });
    expect(titles()).toEqual(['a', 'b', 'c']);

    ask(new GiphyActions.GetGifs('goal', 2)).flush(page('d'));
    const pictures = { gif: '/d.gif', previewGif: '/d-small.gif', width: 200, height: 100 };
    expect(gifs()).toEqual([{ ...pictures, title: 'd', type: 'GIF', url: '/page/d', username: null }]);
  });

  it('drops the pages and failures of an earlier search', () => {
    const { ask, titles, errors } = setUp();
    const first = ask(new GiphyActions.GetTrendingGifs(2));
    const second = ask(new GiphyActions.GetNextTrendingGifs(2, 2));
    ask(new GiphyActions.GetGifs('goal', 2)).flush(page('goal'));
    first.flush(page('late'));
    second.error(new ProgressEvent('error'));
    expect([titles(), errors()]).toEqual([['goal'], 0]);
  });

  it('keeps the list and reports when the service fails or answers without one', () => {
    const { ask, titles, errors } = setUp();
    ask(new GiphyActions.GetTrendingGifs(1)).flush(page('a'));
    ask(new GiphyActions.GetGifs('goal', 1)).error(new ProgressEvent('error'));
    ask(new GiphyActions.GetGifs('goal', 1)).flush({});
    expect([titles(), errors()]).toEqual([['a'], 2]);
  });
});
