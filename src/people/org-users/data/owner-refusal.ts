/** Whoever owns a team can't be deleted. */
export class OwnerRefusal extends Error {}
