export enum VenueKind {
  OtherVenue = 0,
  HomeVenue = 1,
}
