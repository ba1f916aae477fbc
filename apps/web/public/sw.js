// Shows push notifications while no page is open. It has no fetch handler and caches nothing, so
// it never changes how the application loads.

self.addEventListener('install', () => self.skipWaiting());
self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()));
self.addEventListener('push', (event) => event.waitUntil(showPending()));
self.addEventListener('notificationclick', (event) => {
  event.notification.close();
  event.waitUntil(openPath(ownPath(event.notification.data?.path)));
});

async function showPending() {
  // Browsers expect a notification for every push: signed out or offline, it is the plain one.
  const item = await fetchPending().catch(() => undefined);
  await self.registration.showNotification(item?.company || 'Velkari', {
    body: item?.title || plainLine(),
    icon: '/kari.svg',
    tag: 'velkari',
    dir: 'auto',
    data: { path: ownPath(item?.path) },
  });
}

/** A push carries no content; the service tells it over the person's own session. */
async function fetchPending() {
  const answer = await fetch('/api/v1/product/push/pending', {
    credentials: 'same-origin',
    cache: 'no-store',
  });
  return answer.ok ? (await answer.json()).items?.[0] : undefined;
}

function plainLine() {
  const isArabic = self.navigator.language.toLowerCase().startsWith('ar');
  return isArabic ? 'لديك إشعار جديد.' : 'You have a new notification.';
}

/** The leading slash alone proves nothing: browsers read "/\host" as another site. */
function ownPath(path) {
  if (typeof path !== 'string' || !/^\/(?!\/)/.test(path)) return '/';
  const { origin } = self.location;
  return URL.canParse(path, origin) && new URL(path, origin).origin === origin ? path : '/';
}

async function openPath(path) {
  const windows = await self.clients.matchAll({ type: 'window', includeUncontrolled: true });
  const open = windows.find((each) => 'focus' in each);
  if (!open) return self.clients.openWindow(path);
  await open.focus();
  // A window that this worker does not control refuses to navigate; it still comes to the front.
  return open.navigate?.(path).catch(() => open);
}
