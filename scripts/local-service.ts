/*
 * Starts the service on this machine along with the web application and prints where to go.
 * `startLocalService` checks the settings, takes either the finished build or Vite's middleware as
 * the web part, and passes both to the server. Mistakes that a person can correct end the process
 * with one sentence through `stopWith`; other failures reach the caller.
 */
import type { RequestListener } from 'node:http';
import { SAMPLE_PEOPLE } from '#service/sample/people.ts';
import { type RunningServer, startServer } from '#service/server.ts';
import { DataInUse } from '#service/store/data-lock.ts';
import { serveStaticFiles } from '#service/web/static-files.ts';
import { buildWeb, VITE_CONFIG } from './build-web.ts';
import {
  ADVERTISING_TAG,
  DATA_DIRECTORY,
  PORT,
  PUBLIC_DIRECTORY,
  SAMPLE_PASSWORD,
} from './settings.ts';

/** Starts the service with the web application, and tells how to get in. */
export async function startLocalService({ isHot = false } = {}): Promise<RunningServer> {
  // `PORT=abc` arrives here as NaN and `PORT=80.5` as a fraction, and `isInteger` refuses both. 0
  // passes.
  if (!Number.isInteger(PORT) || PORT < 0 || PORT > 65_535) {
    stopWith('PORT must be a whole number up to 65535.');
  }
  // No tag at all is accepted. One without a scheme, such as `ads.js`, cannot be parsed alone and
  // is refused.
  if (ADVERTISING_TAG && !URL.canParse(ADVERTISING_TAG)) {
    stopWith('VITE_ADS_TAG_SCRIPT must be a whole address.');
  }

  // The web part is awaited before `startServer` is called, so a failed build does not pass
  // through the `catch` below.
  const server = await startServer({
    port: PORT,
    dataDirectory: DATA_DIRECTORY,
    samplePassword: SAMPLE_PASSWORD,
    serveWeb: isHot ? await hotWeb() : await builtWeb(),
    isHot,
    advertisingTag: ADVERTISING_TAG,
  }).catch((failure: NodeJS.ErrnoException) => {
    if (failure instanceof DataInUse) {
      stopWith(`${failure.message} Stop it, or choose another folder with VELKARI_DATA.`);
    }
    if (failure.code !== 'EADDRINUSE') throw failure;
    // With the default port 4600 this suggests 4601.
    stopWith(`Port ${PORT} is taken. Stop what uses it, or choose another with PORT=${PORT + 1}.`);
  });

  console.log(`Velkari is ready: ${server.origin}`);
  printSampleSignIns(server.origin);
  console.log(`\nMail that would leave this machine lands in ${server.origin}/local/outbox`);
  console.log(`Write to the support desk as a customer at ${server.origin}/local/customer`);
  return server;
}

async function builtWeb(): Promise<RequestListener> {
  return serveStaticFiles({ built: await buildWeb(), publicFiles: PUBLIC_DIRECTORY });
}

/**
 * In middleware mode Vite opens no server of its own: its handler answers within the service, at
 * the same origin.
 */
async function hotWeb(): Promise<RequestListener> {
  const { createServer } = await import('vite');
  const vite = await createServer({ configFile: VITE_CONFIG, server: { middlewareMode: true } });
  return vite.middlewares;
}

function printSampleSignIns(origin: string): void {
  // A password set through the variable is not printed, only the variable's name.
  const password = process.env.VELKARI_SAMPLE_PASSWORD
    ? 'the password in VELKARI_SAMPLE_PASSWORD'
    : `the password "${SAMPLE_PASSWORD}"`;
  console.log(`\nSign in at ${origin}/sign-in as one of the sample people, all with ${password}:`);
  for (const { email, name } of SAMPLE_PEOPLE) console.log(`  ${email.padEnd(36)}${name}`);
}

/**
 * The return type `never` lets callers write this after `??` or in a `catch` without a value to go
 * on with.
 */
export function stopWith(sentence: string): never {
  console.error(sentence);
  process.exit(1);
}
