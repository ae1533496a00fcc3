import type { FastifyInstance } from 'fastify';
import { read, text } from '../input';
import { refuse } from '../refusal';

const streets = ['Quay Road', 'Mill Lane', 'Station Square', 'Lighthouse Way', 'Ropewalk', 'Old Ferry Street'];

/** Plays the service that names a position. The same one always has the same address; 0,0 is at sea and has none. */
export function addAddressSearch(app: FastifyInstance) {
  app.get('/maps/api/geocode/json', async ({ query }) => {
    const [latitude, longitude] = read(query, { latlng: text }).latlng.split(',').map(Number);
    if (!Number.isFinite(latitude + longitude)) refuse(400, 'The position is missing or wrong.');
    if (!latitude && !longitude) return { results: [] };
    const spot = Math.round((Math.abs(latitude) + Math.abs(longitude)) * 1000);
    return { results: [{ formatted_address: `${(spot % 97) + 1} ${streets[spot % streets.length]}, North Harbour` }] };
  });
}
