import { readFile } from 'node:fs/promises';
import type { FastifyInstance } from 'fastify';

const script = new URL('../shells/maps.js', import.meta.url);

export function addMapsScriptRoute(app: FastifyInstance) {
  app.get('/maps/api/js', async (_, reply) =>
    reply.type('text/javascript; charset=utf-8').send(await readFile(script)),
  );
}
