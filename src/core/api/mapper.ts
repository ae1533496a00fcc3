type Constructor<Model> = new (record: any) => Model;

/**
 * Turns one item of a reply into what the caller gets. `Reply` is the type of the whole reply:
 * the mapper of a list sees its items one by one.
 */
export interface Mapper<Reply> {
  (item: any): unknown;
  readonly reply?: Reply;
}

export function into<Model>(model: Constructor<Model>): Mapper<Model> {
  return item => new model(item);
}

export function listOf<Model>(model: Constructor<Model>): Mapper<Model[]> {
  return into(model) as Mapper<Model[]>;
}

export function unchanged<Reply = unknown>(): Mapper<Reply> {
  return item => item;
}

/** The rules for whole replies: nothing stays null, a list is mapped item by item. */
export function mapReply<Reply>(reply: unknown, mapper: Mapper<Reply>): Reply {
  if (reply === null) return null as Reply;
  if (reply === '[]') return [] as Reply;
  return (Array.isArray(reply) ? reply.map(item => mapper(item)) : mapper(reply)) as Reply;
}
