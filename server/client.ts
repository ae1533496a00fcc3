import { mkdirSync, watch } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { Readable } from 'node:stream';
import { constants, createBrotliCompress, createGzip } from 'node:zlib';
import serveFiles from '@fastify/static';
import type { FastifyInstance, FastifyReply } from 'fastify';

const reloadScript = `<script>new EventSource('/live').onmessage = () => location.reload();</script>`;
const notBuilt = '<!doctype html><title>Not built yet</title><p>The client is not built yet: npm run build</p>';
const supportLink = 'https://example.org/support';
const phoneShell = new URL('./shells/phone.js', import.meta.url);
const hashedName = /(-[A-Z0-9]{8}|chunk-[\w-]{8})\.\w+$/;
const worthPacking = /^text\/|javascript|json|svg/;

/** Serves the built client. With `live`, open pages load anew when the build has changed. */
export function addClient(app: FastifyInstance, folder: string, live: boolean) {
  const root = resolve(folder);
  mkdirSync(root, { recursive: true });

  app.register(async client => {
    packFiles(client);
    client.register(serveFiles, {
      root,
      index: false,
      cacheControl: false,
      setHeaders: (reply, path) =>
        reply.header('cache-control', hashedName.test(path) ? 'public, max-age=31536000, immutable' : 'no-cache'),
    });
    for (const path of ['/', '/index.html']) {
      client.get(path, async (_, reply) => {
        const page = await readFile(join(root, 'index.html'), 'utf8').catch(() => notBuilt);
        return reply
          .type('text/html; charset=utf-8')
          .header('cache-control', 'no-store')
          .send(live ? page + reloadScript : page);
      });
    }
    // Only the pages of a phone's build ask for it.
    client.get('/shell.js', async (_, reply) => reply.type('text/javascript').send(await readFile(phoneShell)));
    client.get('/settings.json', async (_, reply) => {
      const settings = await readFile(join(root, 'settings.json'), 'utf8').catch(() => null);
      if (!settings) return reply.callNotFound();
      return reply.header('cache-control', 'no-cache').send({ ...JSON.parse(settings), supportLink });
    });
    if (live) addLiveReload(client, root);
  });
}

function packFiles(client: FastifyInstance) {
  client.addHook('onSend', async ({ headers }, reply, payload) => {
    const accepted = String(headers['accept-encoding']);
    const encoding = ['br', 'gzip'].find(name => accepted.includes(name));
    const isWorthIt = worthPacking.test(String(reply.getHeader('content-type')));
    if (!encoding || !isWorthIt || !payload || reply.statusCode !== 200) return payload;

    reply.header('content-encoding', encoding).header('vary', 'accept-encoding');
    reply.removeHeader('content-length').removeHeader('accept-ranges');
    const content = payload instanceof Readable ? payload : Readable.from([payload]);
    return content.pipe(
      encoding === 'br' ? createBrotliCompress({ params: { [constants.BROTLI_PARAM_QUALITY]: 5 } }) : createGzip(),
    );
  });
}

function addLiveReload(client: FastifyInstance, root: string) {
  const pages = new Set<FastifyReply>();
  client.get('/live', (request, reply) => {
    reply.hijack().raw.writeHead(200, { 'content-type': 'text/event-stream', 'cache-control': 'no-store' });
    reply.raw.flushHeaders();
    pages.add(reply);
    request.raw.on('close', () => pages.delete(reply));
  });

  let timer: NodeJS.Timeout;
  const watcher = watch(root, { recursive: true }, () => {
    clearTimeout(timer);
    timer = setTimeout(() => pages.forEach(({ raw }) => raw.write('data: reload\n\n')), 200);
  });
  client.addHook('onClose', async () => {
    clearTimeout(timer);
    watcher.close();
  });
}
