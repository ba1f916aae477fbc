import { productApi } from '#core/service/product-api.ts';

const CHANNEL = 'velkari-session';

/** After a sign-in or sign-out: all tabs of a browser share one session. */
export function tellOtherTabs(): void {
  const channel = new BroadcastChannel(CHANNEL);
  channel.postMessage(productApi.http.csrf);
  channel.close();
}

/** Calls back when another tab has signed in or out since. Gives the function that stops it. */
export function onOtherSession(follow: () => void): () => void {
  const channel = new BroadcastChannel(CHANNEL);
  channel.addEventListener('message', ({ data }) => {
    if (data !== productApi.http.csrf) follow();
  });
  return () => channel.close();
}
