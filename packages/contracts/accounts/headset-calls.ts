/*
 * Describes the calls that pair a headset with an account: the headset starts a request, then
 * polls or cancels it by `deviceCode`, while a member looks it up and decides it by `userCode`.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import type { PairedHeadset, PairingStart, PairingStatus } from './headsets.ts';

const OfHeadset = z.object({ deviceCode: z.string() });
/**
 * The code is not tidied here: "bcdf 2345" passes as typed, whereas normalizePairingCode would
 * turn it into "BCDF-2345".
 */
const OfMember = z.object({ userCode: z.string() });

/** Below `product/`. The headset makes the first three, before anybody is signed in on it. */
export const HEADSET_CALLS = {
  'POST xr/pairing': gives<PairingStart>(),
  'POST xr/pairing/poll': takes(OfHeadset).gives<{ status: PairingStatus }>(),
  'POST xr/pairing/cancel': takes(OfHeadset).gives<Unread>(),
  'POST xr/pairing/lookup': takes(OfMember).gives<{ deviceLabel: string }>(),
  'POST xr/pairing/decide': takes(OfMember.extend({ approve: z.boolean() })).gives<Unread>(),
  'GET xr/devices': gives<PairedHeadset[]>(),
  'DELETE xr/devices/:id': gives<Unread>(),
};
export type HeadsetCalls = typeof HEADSET_CALLS;
