import type { FastifyInstance } from 'fastify';
import type { Person } from './data/people';
import type { World } from './data/world';
import type { Hub } from './hub';
import type { Session, Sessions } from './sessions';

/** What every area works with. */
export interface Service {
  world: World;
  hub: Hub;
  sessions: Sessions;
  cookieName: string;
}

/** An area adds its calls; their paths are those under /api/. */
export type Area = (api: FastifyInstance, service: Service) => void;

declare module 'fastify' {
  interface FastifyRequest {
    /** Who asks. Calls marked with `withoutSession` must not rely on it. */
    person: Person;
    session: Session;
  }
  interface FastifyContextConfig {
    isPublic?: boolean;
  }
}

/** For the calls that are made before the sign-in. */
export const withoutSession = { config: { isPublic: true } };
