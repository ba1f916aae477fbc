/*
 * Holds the state of the meetings panel together and decides which form of it is seen: the full
 * shell, or notices and a pill while it is closed. `usePanelValue` builds one value from the
 * props; the hooks take it as an argument, and the components below read it from the context. When
 * the panel is taken away for good, the meeting is left too.
 */
import { useEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import type { CommunicationsPanelProps } from '#core/calls/calls-host.tsx';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { ThemeController } from '#core/preferences/office-theme.tsx';
import { communicationsPanelStore, isInMeeting } from '#world/state/communications-panel-store.ts';
import { FarewellPill } from './frame/farewell-pill.tsx';
import { MeetingPill } from './frame/meeting-pill.tsx';
import { PanelNotices } from './frame/panel-notices.tsx';
import { PanelShell } from './frame/panel-shell.tsx';
import { draftStore, dropDraft, holdsText } from './list/draft-store.ts';
import type { AttendeeApi } from './meeting-api.ts';
import { leaveMeeting } from './session/meeting-session.ts';
import { PanelContext, usePanelValue } from './session/panel-context.ts';
import { useMeetingAfterReload } from './session/use-meeting-after-reload.ts';
import { useOtherTabs } from './session/use-other-tabs.ts';
import { usePanelRequests } from './session/use-panel-requests.ts';
import './communications-panel.css';

/** Meetings and calls, over whatever page is shown. */
export function CommunicationsPanel(props: CommunicationsPanelProps) {
  const panel = usePanelValue(props);
  // Without an organization the panel counts as open, whatever the store says.
  const isOpen = communicationsPanelStore(({ open }) => open) || !panel.org;
  const isMeeting = communicationsPanelStore(isInMeeting);
  useLeaveWithPanel(panel.api);
  usePanelRequests(panel);
  useMeetingAfterReload(panel);
  useOtherTabs(panel);
  useQuestionBeforeClosing(draftStore(holdsText));

  // The key gives each surface a fresh shell, so no state inside it carries over.
  const shell = (
    <div className="vk-app communications-layer" data-surface={panel.surface}>
      <PanelShell key={panel.surface} />
    </div>
  );
  // The shell still reads `PanelContext` from inside the portal, as context follows the React tree
  // and not the DOM.
  return (
    <PanelContext value={panel}>
      <ThemeController />
      {isOpen && createPortal(shell, document.body)}
      {!isOpen && isMeeting && <PanelNotices />}
      {!isOpen && (isMeeting || panel.isWaiting) && <MeetingPill />}
      {panel.endedUnseen && <FarewellPill />}
    </PanelContext>
  );
}

/** No microphone stays open without a control that closes it. */
function useLeaveWithPanel(api: AttendeeApi): void {
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
      // While developing, React takes every component away once and brings it back.
      queueMicrotask(() => {
        // When React brings the component back, or `api` changes, the effect has run again before
        // this microtask and the flag is true. It stays false only after a real unmount.
        if (isShown.current) return;
        dropDraft();
        void leaveMeeting(api);
        communicationsPanelStore.setState({ open: false });
      });
    };
  }, [api]);
}
