import { createECDH } from 'node:crypto';
import type { NotificationPreferences } from '#contracts/notifications/notification-preferences.ts';
import type { AccountContext } from '#service/frame/context.ts';
import { sharedCollection } from '#service/store/collection.ts';

const KEY_ID = 'application-server';

/** By endpoint. No push leaves this machine, so the keys are not kept. */
export const subscriptionsIn = sharedCollection<{ id: string; accountId: string }>(
  'push-subscriptions',
);

/** Browsers subscribe only with a real key. Nothing is signed here, so its private half is dropped. */
const keysIn = sharedCollection<{ id: string; publicKey: string }>('push-keys');

export function pushChannelOf(caller: AccountContext): NotificationPreferences['channels']['push'] {
  const keys = keysIn(caller);
  const { publicKey } =
    keys.find(KEY_ID) ??
    keys.save({ id: KEY_ID, publicKey: createECDH('prime256v1').generateKeys('base64url') });
  const subscriptions = subscriptionsIn(caller).count({ accountId: caller.account.id });
  return { configured: true, subscriptions, publicKey };
}
