import { desktopBridge } from '#core/service/desktop-bridge.ts';
import { productApi } from '#core/service/product-api.ts';

const WORKER_PATH = '/sw.js';

export type PushPermission = NotificationPermission | 'unsupported';

/** The desktop application has the interfaces, but no push service behind them. */
function pushSupported(): boolean {
  const hasInterfaces =
    'Notification' in window && 'serviceWorker' in navigator && 'PushManager' in window;
  return hasInterfaces && !desktopBridge;
}

export function pushPermission(): PushPermission {
  return pushSupported() ? Notification.permission : 'unsupported';
}

export async function currentPushSubscription(): Promise<PushSubscription | null> {
  if (!pushSupported()) return null;
  const registration = await navigator.serviceWorker.getRegistration(WORKER_PATH);
  return (await registration?.pushManager.getSubscription()) ?? null;
}

export async function enablePush(publicKey: string): Promise<'enabled' | 'denied' | 'unsupported'> {
  if (!pushSupported()) return 'unsupported';
  if ((await Notification.requestPermission()) !== 'granted') return 'denied';
  await navigator.serviceWorker.register(WORKER_PATH);
  const { pushManager } = await navigator.serviceWorker.ready;
  const subscription =
    (await pushManager.getSubscription()) ??
    (await pushManager.subscribe({
      userVisibleOnly: true,
      applicationServerKey: bytesOf(publicKey),
    }));
  const { endpoint, keys: { p256dh, auth } = {} } = subscription.toJSON();
  if (!endpoint || !p256dh || !auth) return 'unsupported';
  try {
    await productApi.auth.pushSubscribe({ endpoint, keys: { p256dh, auth } });
  } catch (failure) {
    // Left standing, it would show as "on" at the next visit although nothing is ever sent to it.
    await subscription.unsubscribe();
    throw failure;
  }
  return 'enabled';
}

/** The service first: if it cannot be told, the endpoint is still there for another try. */
export async function disablePush(): Promise<void> {
  const subscription = await currentPushSubscription();
  if (!subscription) return;
  await productApi.auth.pushUnsubscribe(subscription.endpoint);
  await subscription.unsubscribe();
}

function bytesOf(base64url: string): Uint8Array<ArrayBuffer> {
  const text = atob(base64url.replaceAll('-', '+').replaceAll('_', '/'));
  return Uint8Array.from(text, (character) => character.charCodeAt(0));
}
