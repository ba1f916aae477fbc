/*
 * Names the service calls for pairing a headset and for managing the headsets already signed in.
 * The headset's calls go by device code, the approving member's by the user code read from the
 * panel.
 */
import type { HeadsetCalls } from '#contracts/accounts/headset-calls.ts';
import { callsIn } from '#contracts/calling/caller.ts';
import { ApiScope } from '#core/service/api-scope.ts';
import { productApi } from '#core/service/product-api.ts';

const call = callsIn<HeadsetCalls>(new ApiScope(productApi.http, 'product/'));

/** The headset starts, polls and cancels; a member on another device does the rest. */
export const pairingApi = {
  start: () => call('POST xr/pairing')(),
  poll: (deviceCode: string) => call('POST xr/pairing/poll', { repeatable: true })({ deviceCode }),
  cancel: (deviceCode: string) => call('POST xr/pairing/cancel')({ deviceCode }),
  lookup: (userCode: string) => call('POST xr/pairing/lookup')({ userCode }),
  decide: (userCode: string, approve: boolean) =>
    call('POST xr/pairing/decide')({ userCode, approve }),
  devices: () => call('GET xr/devices')(),
  // The session id fills the :id part of the path.
  revoke: (sessionId: string) => call('DELETE xr/devices/:id')(sessionId),
};
