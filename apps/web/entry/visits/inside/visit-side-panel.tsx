/*
 * Shows the panel beside the office: the kind of visit, the time left, and below them the host,
 * the chat, the places and the way out. The header and the warning stay when the panel is folded;
 * only the body goes. The clock drives two things, a warning in the last minutes and the end of
 * the visit at zero. If an open chat hides the panel, the warning is sent as a notice instead.
 * Host and clock are kept by the outer component, so folding does not interrupt them.
 */
import { ChevronDown, ChevronUp, Clock, MessageCircle } from 'lucide-react';
import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { VisitScope } from '#contracts/visitors/visits.ts';
import { useNow } from '#core/async/use-now.ts';
import { OverlayAvatar } from '#core/kit/overlay/avatar.tsx';
import { Badge } from '#core/kit/overlay/badge.tsx';
import { Button, IconButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { VisitChatButton } from '#entry/visits/chat/visit-chat-button.tsx';
import { visitChatStore } from '#entry/visits/chat/visit-chat-store.ts';
import { useVisitText } from '#entry/visits/visit-texts.ts';
import { addVisitorNotice, visitorWorldStore } from '#entry/visits/visitor-world-store.ts';
import { HostMeeting } from './host-meeting.tsx';
import { Destinations, NextSteps, OfficePeople } from './panel-lists.tsx';
import { type EntranceKind, minutesLeft, visitBadgeKey } from './panel-rules.ts';
import { type Host, useHost } from './use-host.ts';
import '#entry/visits/visit-row.css';
import '#core/kit/overlay/glass.css';
import './visit-side-panel.css';

/**
 * Finer than the minutes shown, so that the display and the end of the visit lag by seconds and
 * not by up to a minute.
 */
const CLOCK_MS = 15_000;
const SOON_MINUTES = 5;
const FOLDED_UP_TO_PX = 600;

interface VisitSidePanelProps {
  token: string;
  kind: EntranceKind;
  hostName: string | undefined;
  capabilities: readonly string[];
  expiresAt: string;
  scope: VisitScope;
  onLeave(): void;
  onExpired(): void;
}

export function VisitSidePanel(props: VisitSidePanelProps) {
  const { token, kind, hostName, capabilities, expiresAt, onExpired } = props;
  const { v } = useVisitText();
  // The width counts only at the start. Afterwards the visitor's own choice holds, even if the
  // window is resized.
  const [isOpen, setIsOpen] = useState(() => innerWidth > FOLDED_UP_TO_PX);
  // Asked for here and not in `PanelBody`, which is unmounted on folding and would load the
  // directory again on each unfolding.
  const host = useHost(token, capabilities, hostName);
  const minutes = useMinutesLeft(expiresAt, onExpired);
  // True from 5 minutes down to 1. At 0 the visit ends, and there is nothing left to warn of.
  const isSoon = minutes !== null && minutes > 0 && minutes <= SOON_MINUTES;
  const panel = useRef<HTMLElement>(null);
  useWarningBesideChat(panel, isSoon);
  return (
    <aside ref={panel} className="vk-glass visit-panel" aria-label={v('panelTitle')}>
      <header>
        <Badge accent>{v(visitBadgeKey(kind))}</Badge>
        {minutes !== null && (
          <span className="visit-clock" data-soon={isSoon || undefined}>
            <Clock />
            <span className="vk-visually-hidden">{v('timeLeft')} </span>
            {v('minutesLeft', { minutes })}
          </span>
        )}
        <IconButton
          size="sm"
          label={v(isOpen ? 'panelHide' : 'panelShow')}
          icon={isOpen ? <ChevronUp /> : <ChevronDown />}
          aria-expanded={isOpen}
          onClick={() => setIsOpen(!isOpen)}
        />
      </header>
      {isSoon && (
        <div className="visit-panel-warning" role="status">
          <Callout tone="warning">{v('endsSoon')}</Callout>
        </div>
      )}
      {isOpen && <PanelBody {...props} host={host} />}
    </aside>
  );
}

function PanelBody({
  token,
  kind,
  capabilities,
  scope,
  onLeave,
  host,
}: VisitSidePanelProps & { host: Host }) {
  const { v } = useVisitText();
  // Until this view has arrived the visit is treated as one with a host, and the lists that need
  // it are left out.
  const office = visitorWorldStore(({ view }) => view);
  // Taken from the chat's store, so no status is polled here as it is for a visit without the
  // office.
  const meetingId = visitChatStore((chat) => chat.meetingId);
  const isWalkIn = office?.walkIn === true;
  // Somebody who walked in has no host of their own: the card is left out, the people of the
  // office are listed instead, and the destinations get null for the host.
  return (
    <div className="visit-panel-body">
      {!isWalkIn && host.name && (
        <HostCard name={host.name} title={host.title} isPresent={host.isPresent} />
      )}
      {capabilities.some((right) => right.startsWith('guest.chat.')) && (
        <VisitChatButton actorId={host.userId} className="vk-btn vk-btn-secondary vk-btn-block">
          <MessageCircle />
          {v(isWalkIn ? 'messageTeam' : 'messageHost')}
        </VisitChatButton>
      )}
      {isWalkIn && <OfficePeople office={office} />}
      {office && <NextSteps actions={office.actions} />}
      <Destinations scope={scope} kind={kind} host={isWalkIn ? null : host} onLeave={onLeave} />
      {capabilities.includes('communications.meeting.join') && (
        <HostMeeting token={token} meetingId={meetingId} note={v('meetingNote')} />
      )}
      <Button variant="danger" block onClick={onLeave}>
        {v('leave')}
      </Button>
    </div>
  );
}

type HostCardProps = Pick<Host, 'title' | 'isPresent'> & { name: string };

function HostCard({ name, title, isPresent }: HostCardProps) {
  const { v } = useVisitText();
  // Null is kept apart from `offline`, so that a host whose presence is unknown is not shown as
  // away.
  const status = isPresent === null ? null : isPresent ? 'online' : 'offline';
  return (
    <section className="visit-host" aria-label={v('hostTitle')}>
      <OverlayAvatar name={name} seed={name} status={status} />
      <p>
        <small className="vk-note">{v('hostTitle')}</small>
        <b>
          <bdi>{name}</bdi>
        </b>
        {title && (
          <small className="vk-note">
            <bdi>{title}</bdi>
          </small>
        )}
        {status && <small className="vk-note">{v(isPresent ? 'hostHere' : 'hostAway')}</small>}
      </p>
    </section>
  );
}

/** An open chat takes the place of the panel, and with it that of the panel's warning. */
function useWarningBesideChat(panel: RefObject<HTMLElement | null>, isSoon: boolean): void {
  const { v } = useVisitText();
  // An effect event sees the current texts without being a dependency, so a change of language
  // does not repeat the notice.
  const warn = useEffectEvent(() => {
    // Asks the browser for the computed style, since the hiding is not known to React here.
    const isHidden = panel.current && getComputedStyle(panel.current).visibility === 'hidden';
    if (isHidden) addVisitorNotice(v('endsSoon'));
  });
  // Runs when the last minutes begin, and also on mounting if they already have. It does not run
  // again from one minute to the next, because `isSoon` stays true.
  useEffect(() => {
    if (isSoon) warn();
  }, [isSoon]);
}

/** Null for a time that cannot be read. */
function useMinutesLeft(expiresAt: string, onExpired: () => void): number | null {
  // `Date.parse` gives `NaN` for an unreadable time, and `minutesLeft` hands it on.
  const minutes = minutesLeft(Date.parse(expiresAt), useNow(CLOCK_MS));
  // Calls the newest `onExpired`, which the parent creates anew on every render; as a dependency
  // it would set off the effect again each time.
  const expire = useEffectEvent(onExpired);
  // Fires once on reaching 0, or at once if the visit had run out before the panel appeared. `NaN`
  // is never equal to 0, so an unreadable time ends no visit.
  useEffect(() => {
    if (minutes === 0) expire();
  }, [minutes]);
  return Number.isNaN(minutes) ? null : minutes;
}
