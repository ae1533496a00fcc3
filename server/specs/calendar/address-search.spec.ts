import { expect, it } from 'vitest';
import { start, Visitor } from '../visitor';

it('finds up to ten addresses for whoever has the key', async () => {
  const server = await start();
  const coach = await new Visitor(server).signIn('coach');
  const { value: key } = (await coach.get('TomTom')).body;
  const search = (term: string, key: string) =>
    fetch(`${server.listeningOrigin}/search/2/search/${encodeURIComponent(term)}.json?limit=10&key=${key}`);
  const found = async (term: string) => (await (await search(term, key)).json()).results;

  expect(await found('north harbour')).toHaveLength(10);
  expect(await found('7 Mill')).toEqual([
    { address: { freeformAddress: '7 Mill Lane, North Harbour', countryCodeISO3: 'USA' } },
  ]);
  expect(await found('nowhere')).toEqual([]);
  expect((await search('Mill', 'wrong')).ok).toBe(false);
});
