/*
 * Draws the frame of the communications panel and decides what stands in it: the running room, the
 * lobby of a chosen meeting, or the home view. The choice comes from the panel context and
 * communicationsPanelStore, and the header is swapped along with it. Closing the panel only sets
 * open to false in that store, so nothing here ends a meeting. In return the shell reports to the
 * store whether the room covers the page, and marks the document root while it is docked beside
 * the page.
 */
import { ArrowLeft, Maximize2, Minus, PanelRight } from 'lucide-react';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { MeetingLobby } from '#communications/meetings/lobby/meeting-lobby.tsx';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { MeetingRoom } from '#communications/meetings/room/meeting-room.tsx';
import { useRoomLine } from '#communications/meetings/room/use-room-line.ts';
import { showMeeting } from '#communications/meetings/session/meeting-session.ts';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { BrandLogo } from '#core/kit/brand/brand-logo.tsx';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { useFocusRescue } from '#core/kit/layers/use-focus-rescue.ts';
import { returnFocus } from '#core/kit/layers/use-focus-trap.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayHeader } from '#core/kit/overlay/sheet.tsx';
import { useMediaQuery, WIDE_QUERY } from '#core/kit/styles/use-media-query.ts';
import { useText } from '#core/texts/dictionary.ts';
import { communicationsPanelStore, isInMeeting } from '#world/state/communications-panel-store.ts';
import { hasSheet, worldUiStore } from '#world/state/world-ui-store.ts';
import { PanelHome } from './panel-home.tsx';
import { PanelNotices } from './panel-notices.tsx';

const close = () => communicationsPanelStore.setState({ open: false });

export function PanelShell() {
  const { t } = useText();
  const { org, surface, meetingId } = usePanel();
  const isMeeting = communicationsPanelStore(isInMeeting);
  const view = communicationsPanelStore((state) => state.view);
  // Without an org there is no other view to switch to, so the meeting side is always shown and
  // PanelHome never is.
  const showsMeeting = !org || view === 'meetings';
  // In the office the room stays in sight: the shared screen hangs on its wall.
  const [isWide, setWide] = useState(surface !== 'world');
  // With an org, a meeting can run on while another view is open. Then isRoom is false, and the
  // ordinary header and PanelHome are drawn instead of the room.
  const isRoom = isMeeting && showsMeeting;
  const coversPage = isRoom && isWide;
  // The cleanup puts the flag back to false, so a panel that is unmounted while wide does not
  // leave the store saying that the page is covered.
  useEffect(() => {
    communicationsPanelStore.setState({ coversPage });
    return () => communicationsPanelStore.setState({ coversPage: false });
  }, [coversPage]);
  // This does not depend on isRoom: on the 'page' surface the lobby and the home view dock as
  // well. Only a wide room does not, because it covers the page.
  useRoomBesidePage(surface === 'page' && !coversPage);
  const shell = useFocusWhileShown();
  useFocusRescue(shell);
  // A meeting stays in sight, unless the sheet beneath would be closed instead.
  const liesOverSheet = worldUiStore(hasSheet);
  // With an org and no meeting, Escape closes the panel. In a meeting it does so only while a
  // sheet is open, and without an org not at all, just as those headers offer no close button.
  useEscape(close, 'panel', Boolean(org) && (!isMeeting || liesOverSheet));

  return (
    <section
      ref={shell}
      className="vk-glass communications-shell"
      data-wide={coversPage || undefined}
      data-room={isRoom || undefined}
      aria-label={t('meetingsAndCalls')}
      tabIndex={-1}
    >
      {isRoom ? <RoomHeader isWide={isWide} onWide={setWide} /> : <Header />}
      <PanelNotices />
      {isRoom && <MeetingRoom />}
      {!isRoom && showsMeeting && meetingId && <MeetingLobby key={meetingId} id={meetingId} />}
      {org && !(showsMeeting && meetingId) && <PanelHome org={org} />}
    </section>
  );
}

/**
 * While someone waits to be let in there is no back button; the way out is the stop button in the
 * lobby, which leaves the meeting properly. Going back clears the action state first, so that an
 * old result does not follow into the next view.
 */
function Header() {
  const { t } = useText();
  const { org, meetingId, isWaiting, action } = usePanel();
  if (!org) return <OverlayHeader title={<BrandLogo />} />;
  const back = () => {
    action.clear();
    showMeeting(null);
  };
  const canGoBack = meetingId && !isWaiting;
  return (
    <div className="communications-head">
      {canGoBack && (
        <IconButton label={t('back')} icon={<ArrowLeft className="vk-mirror" />} onClick={back} />
      )}
      <OverlayHeader title={t('meetingsAndCalls')} onClose={close} closeLabel={t('close')} />
    </div>
  );
}

/**
 * The width is held by PanelShell, not here, so it survives this header being swapped out when the
 * view changes. Minimising is the same as closing the panel.
 */
function RoomHeader({ isWide, onWide }: { isWide: boolean; onWide(isWide: boolean): void }) {
  const text = useMeetingText();
  const { org } = usePanel();
  const title = communicationsPanelStore(({ meeting }) => meeting?.title);
  const actions = (
    <>
      <IconButton
        className="meeting-width"
        label={text(isWide ? 'cmNarrow' : 'cmWiden')}
        icon={isWide ? <PanelRight /> : <Maximize2 />}
        onClick={() => onWide(!isWide)}
      />
      <IconButton label={text('cmMinimise')} icon={<Minus />} onClick={close} />
    </>
  );
  return <OverlayHeader title={<bdi>{title}</bdi>} lead={useRoomLine()} actions={org && actions} />;
}

/** The style sheets then narrow the page, and move what floats over it, so that it covers nothing. */
function useRoomBesidePage(isBeside: boolean): void {
  // The hook has to stay on the left of &&. On the right it would be skipped whenever isBeside is
  // false, and the order of hooks would change between renders.
  const isDocked = useMediaQuery(WIDE_QUERY) && isBeside;
  // A layout effect runs before the browser paints, so the page is never seen at full width
  // beneath the docked panel.
  useLayoutEffect(() => {
    if (!isDocked) return;
    const { dataset } = document.documentElement;
    dataset.dockedMeeting = '';
    return () => {
      delete dataset.dockedMeeting;
    };
  }, [isDocked]);
}

/** It is drawn at the end of the document, where the keyboard would find it last. */
function useFocusWhileShown() {
  const shell = useRef<HTMLElement>(null);
  // The opener must be read before the focus moves to the shell. On unmount the focus goes back
  // only if it has fallen to the body; if something else has taken it meanwhile, it stays there.
  useEffect(() => {
    const opener = document.activeElement;
    shell.current?.focus({ preventScroll: true });
    return () => {
      if (document.activeElement === document.body) returnFocus(opener);
    };
  }, []);
  return shell;
}
