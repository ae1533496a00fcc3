import { VenueKind } from '~/core/enums/venue-kind';
import { ProgramLocation } from '~/core/models/program-location';

/** The venue to save: the stored one, or a first one, at the typed address. The page has no field for its name. */
export function homeVenue(stored: ProgramLocation | null, address: Partial<ProgramLocation>) {
  const venue = { ...(stored ?? { locationType: VenueKind.HomeVenue }), ...address };
  return new ProgramLocation(venue.name ? venue : { ...venue, name: 'Home Venue', isActive: true });
}
