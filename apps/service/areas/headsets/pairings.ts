import { randomInt } from 'node:crypto';
import {
  normalizePairingCode,
  PAIRING_ALPHABET,
  type PairingStatus,
} from '#contracts/accounts/headsets.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { digest, randomSecret } from '#service/frame/secrets.ts';
import { sharedCollection } from '#service/store/collection.ts';

/** A headset that asks to be signed in. Both its codes are kept as digests. */
export interface Pairing {
  /** Of the code that only the headset knows. */
  id: string;
  /** Of the code that the member types. */
  userCode: string;
  deviceLabel: string;
  expiresAt: number;
  status: PairingStatus;
  /** Who approved it. */
  accountId?: string;
  /** The approval has been used: it signs in one headset, once. */
  isUsed?: boolean;
}

export const PAIRING_LIFETIME_MS = 10 * MINUTE_MS;

export const pairingsIn = sharedCollection<Pairing>('headset-pairings');

export function startPairing(context: ServiceContext, deviceLabel: string) {
  const pairings = pairingsIn(context);
  const now = context.clock.now();
  // An approval may come in the last moment, so pairings stay for a while after their codes.
  for (const { id, expiresAt } of pairings.all()) {
    if (expiresAt + PAIRING_LIFETIME_MS < now) pairings.remove(id);
  }
  const deviceCode = randomSecret();
  const userCode = randomUserCode();
  pairings.save({
    id: digest(deviceCode),
    userCode: digest(userCode),
    deviceLabel,
    expiresAt: now + PAIRING_LIFETIME_MS,
    status: 'pending',
  });
  return { deviceCode, userCode };
}

/** With the status of this moment; an unknown one has been forgotten long after its end. */
export function findPairing(context: ServiceContext, deviceCode: string): Pairing | undefined {
  const pairing = pairingsIn(context).find(digest(deviceCode));
  return pairing && asOfNow(context, pairing);
}

/** The one that still waits for a decision. */
export function pendingPairing(context: ServiceContext, typedCode: string): Pairing {
  const userCode = digest(normalizePairingCode(typedCode));
  const [pairing] = pairingsIn(context)
    .where({ userCode })
    .filter((candidate) => asOfNow(context, candidate).status === 'pending');
  if (!pairing) {
    throw new Refusal(404, 'HEADSET_CODE_INVALID', 'No headset shows this code, or no longer.');
  }
  return pairing;
}

function asOfNow({ clock }: ServiceContext, pairing: Pairing): Pairing {
  const isOver = pairing.status === 'pending' && pairing.expiresAt <= clock.now();
  return isOver ? { ...pairing, status: 'expired' } : pairing;
}

function randomUserCode(): string {
  const letters = Array.from({ length: 8 }, () => PAIRING_ALPHABET[randomInt(28)]);
  return normalizePairingCode(letters.join(''));
}
