import { once } from 'node:events';
import { createWriteStream } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { getRequestListener } from '@hono/node-server';
import type { Area } from '#service/frame/area.ts';
import { takesBytes } from '#service/frame/request-body.ts';
import { createService } from '#service/service.ts';

// A process that does nothing but take uploads, so that its memory can be told from the sender's.
// It says its port, and answers every message with the most memory it has held since the last.

const [folder = '', kind] = process.argv.slice(2);

const uploadsArea: Area = {
  name: 'uploads',
  mount({ api }) {
    api.post('/upload', takesBytes(Number.POSITIVE_INFINITY), (c) => c.json(c.var.upload.keep()));
  },
};

const server = createServer();
if (kind === 'service') {
  const service = await createService({
    dataFile: join(folder, 'data'),
    origin: 'http://localhost',
    samplePassword: 'a password for measuring',
    areas: [uploadsArea],
  });
  const listener = getRequestListener((request) => service.fetch(request), {
    overrideGlobalObjects: false,
  });
  server.on('request', listener);
} else {
  server.on('request', async (request, response) => {
    await pipeline(request, createWriteStream(join(folder, 'bare')));
    response.end();
  });
}
await once(server.listen(0, '127.0.0.1'), 'listening');
process.send?.((server.address() as AddressInfo).port);

let peakBytes = 0;
const look = () => {
  peakBytes = Math.max(peakBytes, process.memoryUsage.rss());
};
setInterval(look, 2);
process.on('message', () => {
  look();
  process.send?.(peakBytes);
  peakBytes = 0;
});
