/*
 * Starts the local service, then closes it before exiting on SIGINT or SIGTERM.
 */
import { startLocalService } from './local-service.ts';

const server = await startLocalService({ isHot: process.argv.includes('--hot') });

for (const signal of ['SIGINT', 'SIGTERM']) {
  process.once(signal, async () => {
    await server.close();
    process.exit(0);
  });
}
