import { type OfflineDatabase, type StoredRecord, allStores } from './offline-database';

/** Keeps who is signed in, or that nobody is. What is stored of anybody else goes first. */
export async function keepPerson(database: OfflineDatabase, person: StoredRecord | null) {
  if (!person) return forgetSession(database);
  const transaction = database.transaction(allStores, 'readwrite');
  const metrics = transaction.objectStore('_metrics');
  const formerId = (await metrics.get('CurrentUser'))?.id ?? (await metrics.get('FormerUserId')) ?? person.id;
  if (formerId !== person.id) for (const name of allStores) transaction.objectStore(name).clear();
  metrics.put(person, 'CurrentUser');
  await transaction.done;
}

/** Forgets who is signed in, though not whose data the rest is. */
export async function forgetSession(database: OfflineDatabase) {
  const { store, done } = database.transaction('_metrics', 'readwrite');
  const person = await store.get('CurrentUser');
  if (person) {
    store.put(person.id, 'FormerUserId');
    store.delete('CurrentUser');
  }
  await done;
}

export async function forgetEverything(database: OfflineDatabase) {
  const transaction = database.transaction(allStores, 'readwrite');
  for (const name of allStores) transaction.objectStore(name).clear();
  await transaction.done;
}
