/*
 * Draws the layer of controls over the office canvas. Session mode, preferences and the world UI
 * store decide what is mounted: build mode swaps the office controls for the builder, while the
 * notice and the modal switch stay mounted in both. An open modal keeps the layer from going idle
 * and takes away the nameplates and the meeting room hint. A connected meeting removes that hint
 * too, along with the huddle videos.
 */
import { useEffect } from 'react';
import { isFocusLost } from '#core/browser/use-heading-focus.ts';
import { messengerRights } from '#core/messenger/dock-access.ts';
import { DockExpected } from '#core/messenger/dock-expected.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { WorldNameplates } from '#world/company/nameplates.tsx';
import { useReopenedSheet } from '#world/company/sheet/kept-place.ts';
import { Overlay } from '#world/page/overlays/overlays.tsx';
import { WorldTopBar } from '#world/page/top-bar/top-bar.tsx';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { useMemberSession, useWorldSession } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { CameraButtons } from './camera-buttons.tsx';
import { ContextPrompts, MeetingRoomHint } from './context-prompts.tsx';
import { ControlCapsule } from './control-capsule.tsx';
import { DebugOverlay } from './debug-overlay.tsx';
import { FloorMap } from './floor-map.tsx';
import { MediaLine } from './media-line.tsx';
import { ModalSwitch } from './modal-switch.tsx';
import { Toast } from './toast.tsx';
import { useAutoHide } from './use-auto-hide.ts';
import { useOpenRequests } from './use-open-requests.ts';
import { useOwnReaction } from './use-own-reaction.ts';
import '#core/kit/overlay/glass.css';
import './spatial-hud.css';

/** Everything that lies over a live or demo office. It lets the pointer through between its parts. */
export function SpatialHud() {
  const { mode } = useWorldSession();
  const isBuilding = worldUiStore(({ builder }) => builder);
  const hasModal = worldUiStore(({ modal }) => modal !== null);
  // A guest never gets the debug overlay, even with the preference on. The hook stands before the
  // mode test so that it runs on every render.
  const showsDebug = usePreferences(({ debug }) => debug) && mode !== 'guest';
  // Keep the hook on the left: behind hasModal it would be skipped while a modal is open, and
  // React needs the same hooks in the same order each time.
  const isIdle = useAutoHide() && !hasModal;
  // The button that led into build mode, or out of it, is gone with its controls.
  useEffect(() => {
    // This runs on the first mount as well as at each switch of build mode. Without preventScroll
    // the browser could scroll the page to bring the canvas into view.
    if (isFocusLost()) document.getElementById('world-canvas')?.focus({ preventScroll: true });
  }, [isBuilding]);
  useReopenedSheet();
  useOpenRequests();

  // React would write false into data-idle as the text "false", which a selector for the bare
  // attribute still matches. Undefined leaves the attribute out.
  return (
    <div className="velkari-hud" data-idle={isIdle || undefined}>
      {isBuilding ? <Overlay name="builder" props={{}} /> : <OfficeControls hasModal={hasModal} />}
      {mode === 'member' && <Overlay name="aiAgents" props={{}} />}
      {showsDebug && <DebugOverlay />}
      <Toast />
      <ModalSwitch />
    </div>
  );
}

/**
 * The reaction is held here because two siblings share it: the control capsule starts it and the
 * nameplates show it. Without a member session both messenger parts are left out.
 */
function OfficeControls({ hasModal }: { hasModal: boolean }) {
  const member = useMemberSession()?.member;
  const isInMeeting = communicationsPanelStore(({ connection }) => connection === 'connected');
  const { reaction, react } = useOwnReaction();
  return (
    <>
      {!isInMeeting && <Overlay name="huddleVideos" props={{}} />}
      <WorldTopBar />
      {!hasModal && !isInMeeting && <MeetingRoomHint />}
      {!hasModal && <WorldNameplates reaction={reaction} />}
      {member && <DockExpected enabled={messengerRights(member.membership).enabled} />}
      {member && <Overlay name="messengerDock" props={{ member }} />}
      <FloorMap />
      <div className="velkari-bottom">
        <ContextPrompts />
        <MediaLine />
        <ControlCapsule onReact={react} />
      </div>
      <CameraButtons />
    </>
  );
}
