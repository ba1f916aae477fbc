import { isIP } from 'node:net';
import { Refusal } from '#service/frame/refusals.ts';

export interface Outcome {
  status: 'pending' | 'delivered' | 'failed' | 'blocked' | 'dead_letter';
  responseStatus: number | null;
  /** Why no status came back. */
  errorCode: string | null;
}

const NOT_ALLOWED = 'WEBHOOK_HOST_NOT_ALLOWED';
const INSIDE_NAMES = /\.(localhost|local|localdomain|internal|intranet|lan|home|corp|arpa)$/;

/** A receiver is known by name. `URL` has turned every spelling of a numeric address into one. */
export function demandPublicAddress(url: string): void {
  const { hostname, username, password } = new URL(url);
  const host = hostname.replace(/\.+$/, '');
  if (!host.includes('.') || isIP(host) || INSIDE_NAMES.test(host) || username || password)
    throw new Refusal(400, NOT_ALLOWED, 'Webhook addresses must be public https addresses.');
}

/** Nothing is sent out: the host's name says how the receiver behaves. */
export function answerOf(url: string, earlierTries: number): Outcome {
  const { hostname } = new URL(url);
  const [first] = hostname.split('.');
  if (first === 'private')
    return { status: 'blocked', responseStatus: null, errorCode: NOT_ALLOWED };
  if (hostname.endsWith('.invalid'))
    return { status: 'failed', responseStatus: null, errorCode: 'ENOTFOUND' };
  return first === 'down' || (first === 'flaky' && earlierTries === 0)
    ? { status: 'failed', responseStatus: 503, errorCode: null }
    : { status: 'delivered', responseStatus: 200, errorCode: null };
}
