export const undetermined = 'Unable to determine your location';

/** By the browser's code: denied, unavailable, timed out. */
const reasons: Partial<Record<number, string>> = {
  1: 'You have rejected access to your location',
  2: undetermined,
  3: undetermined,
};

export function positionError({ code = 0, message }: Partial<GeolocationPositionError>) {
  const reason = reasons[code];
  if (!reason) return new Error('Browser does not support location services');
  return new Error(message ? `${reason}. ${message}` : reason);
}

/** The iOS plug-in fails with an error of its own, or with a bare text. */
export function reasonOf(failure: unknown): string {
  return (failure as Partial<Error> | null)?.message ?? String(failure);
}
