/** Consonants and digits that nobody mixes up or reads as a word. */
export const PAIRING_ALPHABET = 'BCDFGHJKLMNPQRSTVWXZ23456789';

const CODE = new RegExp(`^([${PAIRING_ALPHABET}]{4})([${PAIRING_ALPHABET}]{4})$`);

/** Only "pending" can still change. */
export type PairingStatus = 'pending' | 'approved' | 'expired' | 'denied' | 'cancelled';

/** A headset's request to be signed in from another device. */
export interface PairingStart {
  /** Known to the headset alone: whoever has it is signed in once the request is approved. */
  deviceCode: string;
  /** For the wearer to type on the other device. */
  userCode: string;
  verifyUrl: string;
  /** In seconds, as is `interval`, the time between two polls. */
  expiresIn: number;
  interval: number;
}

export interface PairedHeadset {
  sessionId: string;
  deviceLabel: string;
  /** The one that asks. */
  current: boolean;
}

/** The code as it is written, however it was typed; empty when it cannot be one. */
export function normalizePairingCode(text: string): string {
  const [, first, last] = text.toUpperCase().replace(/[\s-]/g, '').match(CODE) ?? [];
  return first && last ? `${first}-${last}` : '';
}
