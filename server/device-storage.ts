import type { FastifyInstance, FastifyRequest } from 'fastify';
import { sendFile } from './download';
import { found } from './refusal';

type Request = FastifyRequest<{ Params: { '*': string }; Body?: Buffer }>;

/**
 * The storage of the stand-in phones (shells/phone.js), which a page can't give addresses to by itself. Each phone
 * keeps its files below a random name of its own.
 */
export function addDeviceStorage(app: FastifyInstance) {
  const files = new Map<string, { name: string; type: string; bytes: Buffer }>();
  const address = '/_device_file_/*';

  app.register(async storage => {
    storage.removeAllContentTypeParsers();
    storage.addContentTypeParser('*', { parseAs: 'buffer' }, (_, bytes, done) => done(null, bytes));

    storage.get(address, ({ params }: Request, reply) =>
      sendFile(reply.header('cache-control', 'no-store'), found(files.get(params['*']), 'The phone has no such file.')),
    );
    storage.put(address, ({ params, headers, body }: Request, reply) => {
      const type = headers['content-type']?.split(';')[0] ?? 'application/octet-stream';
      files.set(params['*'], { name: params['*'].split('/').at(-1)!, type, bytes: body ?? Buffer.alloc(0) });
      return reply.code(204).send();
    });
    // A file, or a folder with all that is in it.
    storage.delete(address, ({ params }: Request, reply) => {
      const gone = [...files.keys()].filter(path => `${path}/`.startsWith(`${params['*']}/`));
      for (const path of gone) files.delete(path);
      return reply.code(gone.length ? 204 : 404).send();
    });
  });
}
