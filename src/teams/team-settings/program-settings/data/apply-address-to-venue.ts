import { VenueKind } from '~/core/enums/venue-kind';
import { ProgramLocation } from '~/core/models/program-location';

/**
 * Returns the stored venue, or a new one, with the entered address. A venue without a name is called "Home Venue",
 * because the page has no field for the name.
 */
export function applyAddressToVenue(stored: ProgramLocation | null, address: Partial<ProgramLocation>) {
  const venue = { ...(stored ?? { locationType: VenueKind.HomeVenue }), ...address };
  return new ProgramLocation(venue.name ? venue : { ...venue, name: 'Home Venue', isActive: true });
}
