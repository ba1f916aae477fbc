import { createPortal } from 'react-dom';
import { ThemeController } from '#core/preferences/theme-controller.tsx';
import { communicationsPanelStore, isInMeeting } from '#world/state/communications-panel-store.ts';
import { FarewellPill } from './frame/farewell-pill.tsx';
import { MeetingPill } from './frame/meeting-pill.tsx';
import { PanelNotices } from './frame/panel-notices.tsx';
import { PanelShell } from './frame/panel-shell.tsx';
import { RingingCall } from './frame/ringing-call.tsx';
import { PanelContext, type PanelProps, usePanelValue } from './session/panel-context.ts';
import { useIsDrawingHost } from './session/panel-hosts.ts';
import { usePanelRequests } from './session/use-panel-requests.ts';
import './communications-panel.css';

/** Meetings and calls, over whatever page hosts it. Of several on one page, one draws. */
export function CommunicationsPanel(props: PanelProps) {
  return useIsDrawingHost(props.organizationId ?? '') ? <Panel {...props} /> : null;
}

function Panel(props: PanelProps) {
  const panel = usePanelValue(props);
  const isOpen = communicationsPanelStore(({ open }) => open) || !panel.org;
  const isMeeting = communicationsPanelStore(isInMeeting);
  usePanelRequests(panel);

  return createPortal(
    <PanelContext value={panel}>
      <ThemeController />
      <div className="vk-app communications-layer" data-surface={panel.surface}>
        {isOpen && <PanelShell />}
        <div className="communications-top">
          {panel.org && <RingingCall org={panel.org} />}
          {!isOpen && isMeeting && <PanelNotices />}
          {!isOpen && (isMeeting || panel.isWaiting) && <MeetingPill />}
          {panel.endedUnseen && <FarewellPill />}
        </div>
      </div>
    </PanelContext>,
    document.body,
  );
}
