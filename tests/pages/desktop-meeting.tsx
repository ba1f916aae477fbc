/*
 * Shows the desktop shell around a button that only marks the communications store as connected,
 * and renders nothing unless both the root element and the desktop bridge exist.
 */
import '#core/kit/styles/base.css';
import { createRoot } from 'react-dom/client';
import { DesktopShell } from '#core/desktop/desktop-shell.tsx';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';

const joinMeeting = () => communicationsPanelStore.setState({ connection: 'connected' });
const root = document.getElementById('root');

if (root && globalThis.velkariDesktop) {
  createRoot(root).render(
    <DesktopShell bridge={globalThis.velkariDesktop}>
      <button type="button" onClick={joinMeeting}>
        Join the meeting
      </button>
    </DesktopShell>,
  );
}
