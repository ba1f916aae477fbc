import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { mkdir, rm } from 'node:fs/promises';
import { connect, createServer, type Server } from 'node:net';
import { join, relative } from 'node:path';
import { text } from 'node:stream/consumers';

/**
 * The first start listens on a socket in its profile and gets it back. A later one finds that
 * socket, leaves its arguments there and gets null.
 */
export async function claimInstance(
  userData: string,
  args: readonly string[],
  onLaterStart: (args: string[]) => void,
): Promise<Server | null> {
  await mkdir(userData, { recursive: true, mode: 0o700 });
  const address = socketAddress(userData);
  if (await handOver(address, args)) return null;
  // Nobody answers: what may lie there was left by a process that was killed.
  if (process.platform !== 'win32') await rm(address, { force: true });

  const server = createServer((socket) => {
    text(socket).then((sent) => onLaterStart(sent.split('\0')), console.error);
  });
  try {
    await once(server.listen(address), 'listening');
    return server;
  } catch (failure) {
    // Another start was quicker by a moment.
    if (await handOver(address, args)) return null;
    throw failure;
  }
}

function socketAddress(userData: string): string {
  if (process.platform === 'win32') {
    return `\\\\.\\pipe\\velkari-${createHash('sha256').update(userData).digest('hex')}`;
  }
  // A socket's path may be only about 100 characters long.
  const path = join(userData, 'instance.sock');
  const nearby = relative(process.cwd(), path);
  return nearby.length < path.length ? nearby : path;
}

function handOver(address: string, args: readonly string[]): Promise<boolean> {
  return new Promise((resolve) => {
    const socket = connect({ path: address }, () => socket.end(args.join('\0')));
    socket.on('error', () => resolve(false)).on('finish', () => resolve(true));
  });
}
