import { parseArgs } from 'node:util';
import { startServer } from './server';

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: process.env['PORT'] ?? '4200' },
    host: { type: 'string', default: 'localhost' },
    client: { type: 'string', default: 'dist' },
    live: { type: 'boolean', default: false },
    data: { type: 'string', default: process.env['SERVER_DATA'] ?? '.data' },
    size: { type: 'string', default: 'small' },
    'no-switches': { type: 'boolean', default: false },
  },
});
const port = Number(values.port);

try {
  await startServer({
    ...values,
    port,
    size: values.size === 'large' ? 'large' : 'small',
    switches: !values['no-switches'],
  });
  console.log(`\n  http://localhost:${port}\n`);
  console.log('  Sign in as coach, player, parent, admin or newcomer; the password is demo.\n');
} catch (error) {
  const isTaken = (error as NodeJS.ErrnoException).code === 'EADDRINUSE';
  console.error(isTaken ? `Port ${port} is taken. Free it, or choose another one with --port.` : error);
  process.exit(1);
}
