import { tabStorage } from '#core/browser/web-storage.ts';
import { openLinkInDesktop } from '#core/desktop/desktop-links.ts';
import { isDesktop } from '#core/service/desktop-bridge.ts';
import { isWorldShown } from './world-shown.ts';

const POPUP_FLAG = 'velkari.provider-window';
const RETURN_CHANNEL = 'velkari-provider-return';
const POPUP_WIDTH = 520;
const POPUP_HEIGHT = 700;

/** Opens another service's authorization page; over the office as a popup, so that it runs on. */
export function openProviderWindow(url: string): void {
  if (isDesktop) {
    openLinkInDesktop(url);
    return;
  }
  const popup = isWorldShown() ? openPopup(url) : null;
  if (popup) popup.focus();
  else location.assign(url);
}

function openPopup(url: string): Window | null {
  const left = Math.max(0, screenX + (outerWidth - POPUP_WIDTH) / 2);
  const top = Math.max(0, screenY + (outerHeight - POPUP_HEIGHT) / 2);
  const features = `popup,width=${POPUP_WIDTH},height=${POPUP_HEIGHT},left=${left},top=${top}`;
  // A popup starts with a copy of its opener's session storage, so only it keeps the flag.
  tabStorage.setItem(POPUP_FLAG, '1');
  try {
    return window.open(url, 'velkari-provider', features);
  } finally {
    tabStorage.removeItem(POPUP_FLAG);
  }
}

export function isProviderWindow(): boolean {
  return tabStorage.getItem(POPUP_FLAG) === '1';
}

/** Hands the path to the popup's opener and closes it. False when the caller must go on in place. */
export function returnFromProviderWindow(target: string): boolean {
  if (!isProviderWindow() || typeof BroadcastChannel === 'undefined') return false;
  tabStorage.removeItem(POPUP_FLAG);
  const channel = new BroadcastChannel(RETURN_CHANNEL);
  channel.postMessage({ target });
  channel.close();
  window.close();
  return true;
}

/** Gives the function that stops listening. */
export function onProviderReturn(receive: (target: string) => void): () => void {
  const channel =
    typeof BroadcastChannel === 'undefined' ? null : new BroadcastChannel(RETURN_CHANNEL);
  channel?.addEventListener('message', ({ data }) => {
    const target: unknown = data?.target;
    if (typeof target === 'string' && target.startsWith('/app/')) receive(target);
  });
  return () => channel?.close();
}
