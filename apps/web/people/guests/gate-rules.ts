/*
 * Decides whether inviting guests is blocked and which texts explain it. `guestGateReason` gives
 * the reason or null, and `guestGateNotice` turns a reason into dictionary keys.
 */
import type { Permission } from '#contracts/accounts/session.ts';
import type { GuestPolicySetting } from '#contracts/visitors/guests.ts';
import type { DictionaryKey } from '#core/texts/dictionary.ts';

type GateReason = 'FORBIDDEN' | 'GUESTS_DISABLED';

interface GateNotice {
  message: DictionaryKey;
  followUp?: DictionaryKey;
  action?: DictionaryKey;
}

export function guestGateReason(
  permissions: readonly Permission[],
  setting: GuestPolicySetting | null,
): GateReason | null {
  // Checked first, so a member without the permission gets FORBIDDEN even where guests are
  // switched off.
  if (!permissions.includes('world.invite')) return 'FORBIDDEN';
  // A null setting blocks nothing here.
  return setting && !setting.enabled ? 'GUESTS_DISABLED' : null;
}

export function guestGateNotice(
  reason: GateReason,
  setting: GuestPolicySetting | null,
): GateNotice {
  if (reason === 'FORBIDDEN') return { message: 'guestNoPermission' };
  // Those who can manage the setting are offered the switch, the others a hint instead.
  if (setting?.canManage) return { message: 'guestOffLead', action: 'allowGuests' };
  return { message: 'guestOffLead', followUp: 'guestOffAsk' };
}
