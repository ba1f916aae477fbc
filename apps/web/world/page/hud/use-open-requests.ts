import { useEffect, useEffectEvent, useLayoutEffect } from 'react';
import { takeDesktopOpenArea } from '#core/desktop/desktop-links.ts';
import { onProviderReturn } from '#core/routes/provider-window.ts';
import { desktopBridge } from '#core/service/desktop-bridge.ts';
import { useText } from '#core/texts/dictionary.ts';
import {
  canOpenModal,
  canShowArea,
  closeModal,
  hasArea,
  openModal,
} from '#world/page/destinations.ts';
import { openWorldPath } from '#world/page/open-world-path.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { useWorldSession } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

declare global {
  interface WindowEventMap {
    'velkari:open-dashboard': CustomEvent<{ path?: string } | null>;
  }
}

/** Opens what the rest of the application asks for, and takes back what cannot be shown. */
export function useOpenRequests(): void {
  const session = useWorldSession();
  const openSettings = useEffectEvent(() =>
    hasArea(session, 'settings') ? openWorldPath('settings') : openModal('settings'),
  );
  useOnlyWhatShows();

  useEffect(() => {
    const open = ({ detail }: WindowEventMap['velkari:open-dashboard']) =>
      openWorldPath(detail?.path);
    window.addEventListener('velkari:open-dashboard', open);
    return () => window.removeEventListener('velkari:open-dashboard', open);
  }, []);

  useEffect(() => onProviderReturn(openWorldPath), []);

  useEffect(() => {
    if (!desktopBridge) return;
    const awaited = takeDesktopOpenArea();
    if (awaited) openWorldPath(awaited);
    return desktopBridge.on(({ type }) => {
      if (type === 'open-settings') openSettings();
    });
  }, []);
}

/** The engine lets nobody walk while a modal is set, whether or not anything draws it. */
function useOnlyWhatShows(): void {
  const { t } = useText();
  const session = useWorldSession();
  const refuse = useEffectEvent(() => worldUiStore.getState().notify(t('notAvailableYet')));

  const checkModal = useEffectEvent(() => {
    const { modal } = worldUiStore.getState();
    if (!modal || canOpenModal(modal, session)) return;
    closeModal();
    refuse();
  });

  const checkPanel = useEffectEvent(() => {
    const { view } = communicationsPanelStore.getState();
    if (canShowArea(view === 'chats' ? 'messages' : 'meetings')) return closeModal();
    communicationsPanelStore.setState({ open: false });
    refuse();
  });

  useLayoutEffect(() => {
    checkModal();
    return worldUiStore.subscribe(() => checkModal());
  }, []);

  useLayoutEffect(
    () =>
      communicationsPanelStore.subscribe(({ open }, before) => {
        if (open && !before.open) checkPanel();
      }),
    [],
  );
}
