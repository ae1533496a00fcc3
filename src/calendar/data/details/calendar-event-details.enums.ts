export enum CalendarEventDetailsStep {
  Details = 0,
  Edit = 1,
  Assigned = 2,
  Itinerary = 3,
  ItineraryAssigned = 4,
}
