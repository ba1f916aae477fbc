/*
 * Turns requests from outside the HUD into navigation for as long as the HUD is mounted. They come
 * as a window event, as a provider's return or through the desktop bridge, and all but the
 * settings request go straight to openWorldPath.
 */
import { useEffect, useEffectEvent } from 'react';
import { takeDesktopOpenArea } from '#core/desktop/desktop-links.ts';
import { onProviderReturn } from '#core/routes/provider-window.ts';
import { desktopBridge } from '#core/service/desktop-bridge.ts';
import { hasArea, openModal } from '#world/page/navigation/destinations.ts';
import { openWorldPath } from '#world/page/navigation/open-world-path.ts';
import { useWorldSession } from '#world/state/world-contexts.ts';

declare global {
  interface WindowEventMap {
    'velkari:open-dashboard': CustomEvent<{ path?: string } | null>;
  }
}

/** Opens what the rest of the application asks for. */
export function useOpenRequests(): void {
  const session = useWorldSession();
  // The bridge listener is registered once, yet an effect event reads the session of the latest
  // render. Without the settings area, the settings modal opens instead.
  const openSettings = useEffectEvent(() =>
    hasArea(session, 'settings') ? openWorldPath('settings') : openModal('settings'),
  );

  useEffect(() => {
    const open = ({ detail }: WindowEventMap['velkari:open-dashboard']) =>
      openWorldPath(detail?.path);
    window.addEventListener('velkari:open-dashboard', open);
    return () => window.removeEventListener('velkari:open-dashboard', open);
  }, []);

  useEffect(() => onProviderReturn(openWorldPath), []);

  useEffect(() => {
    if (!desktopBridge) return;
    // An area already waiting at mount is opened first, since the listener below hears only later
    // messages.
    const awaited = takeDesktopOpenArea();
    if (awaited) openWorldPath(awaited);
    return desktopBridge.on(({ type }) => {
      if (type === 'open-settings') openSettings();
    });
  }, []);
}
