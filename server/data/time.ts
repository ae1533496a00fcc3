const hour = 3600;

/** The present in Unix seconds, as everything on the wire has it. */
export const now = () => Math.floor(Date.now() / 1000);

export const hoursAgo = (hours: number) => now() - Math.round(hours * hour);
export const daysAgo = (days: number) => hoursAgo(days * 24);
