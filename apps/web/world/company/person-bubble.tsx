/*
 * Shows a bubble for one person in the office, with name, role, presence and the actions that
 * personActions allows. The shared openSessionId in worldAnchorStore is cleared to close it. The
 * person passed in carries no position, so the walk action looks that up in the live store. A
 * message takes one of two ways: a guest gets the visitChatButton overlay, anybody else a button
 * for the direct chat.
 */
import { Footprints, MessageCircle, Phone, UserRound, X } from 'lucide-react';
import { flushSync } from 'react-dom';
import type { PlayerState } from '#contracts/office/live.ts';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { OverlayAvatar } from '#core/kit/overlay/avatar.tsx';
import { OverlayBubble } from '#core/kit/overlay/bubbles.tsx';
import { Button, IconButton } from '#core/kit/overlay/buttons.tsx';
import { useLiveStore } from '#core/live/live-store.ts';
import { useHudText } from '#world/page/hud/hud-texts.ts';
import { joinParts, presenceKey } from '#world/page/labels.ts';
import { openSheet } from '#world/page/navigation/destinations.ts';
import { Overlay } from '#world/page/overlays/overlays.tsx';
import { type PagePoint, worldAnchorStore } from '#world/state/anchor-store.ts';
import {
  openDirectChatTarget,
  type PersonTarget,
  requestCallInPanel,
} from '#world/state/communications-panel-store.ts';
import { useWorldClient, useWorldSession } from '#world/state/world-contexts.ts';
import { personActions } from './person-actions.ts';

/** What does not change with every step that somebody takes. */
export type Person = Pick<PlayerState, 'sessionId' | 'actorId' | 'actorType' | 'name' | 'status'>;

/**
 * Needs no component around it, so the bubble's own handlers and the chat overlay can both use it.
 */
export function closeBubble(): void {
  worldAnchorStore.setState({ openSessionId: null });
}

export function PersonBubble({ person, at }: { person: Person; at: PagePoint }) {
  const { t } = useHudText();
  const { sessionId, actorId, actorType, name, status } = person;
  const role = t(actorType === 'guest' ? 'guestLabel' : 'memberLabel');

  // Plate and bubble replace each other, so the focus has to be handed over both ways.
  function backToPlate() {
    // flushSync makes React apply the closing before the next line runs. Without it the plate
    // might not be back in the page yet, the query would find nothing and the focus would be lost.
    flushSync(closeBubble);
    // CSS.escape keeps a quote or backslash in the id from breaking the selector. If no plate is
    // found, as for somebody who has left, the optional call does nothing.
    document.querySelector<HTMLElement>(`[data-session="${CSS.escape(sessionId)}"]`)?.focus();
  }
  // Escape takes the same way out as the close button, so the focus goes back to the plate here
  // too.
  useEscape(backToPlate, 'panel');

  return (
    <OverlayBubble {...at} className="velkari-person" label={name}>
      <div className="velkari-person-head">
        <OverlayAvatar name={name} status={status} seed={actorId} />
        <span>
          <b>
            <bdi>{name}</bdi>
          </b>
          <small className="vk-note">{joinParts(role, t(presenceKey(status)))}</small>
        </span>
        <IconButton autoFocus size="sm" label={t('close')} icon={<X />} onClick={backToPlate} />
      </div>
      <Actions person={person} />
    </OverlayBubble>
  );
}

function Actions({ person }: { person: Person }) {
  const { t } = useHudText();
  const engine = useWorldClient();
  const session = useWorldSession();
  const { sessionId, actorId, actorType, name } = person;
  const may = personActions(session, person);
  const isGuest = session.mode === 'guest';
  // Shared by the direct chat and the call. Every type but guest becomes a member here, which does
  // no harm for an agent, as personActions then allows nothing that would use the target.
  const target: PersonTarget = {
    kind: actorType === 'guest' ? 'guest' : 'member',
    id: actorId,
    name,
  };

  function goTo() {
    // Read at the moment of the click and without subscribing, so the walk heads for where the
    // person is now and the bubble is not redrawn with their steps. If they have left, the lookup
    // gives undefined and the click does nothing.
    const now = useLiveStore.getState().players[sessionId];
    if (now) engine.goTo(now.position, now.floorId);
  }

  const message = (
    <>
      <MessageCircle />
      {t('messagePerson')}
    </>
  );
  return (
    <div className="velkari-person-actions">
      {may.message && isGuest && (
        <Overlay
          name="visitChatButton"
          props={{ actorId, className: 'vk-btn', onOpen: closeBubble, children: message }}
        />
      )}
      {may.message && !isGuest && (
        <Button onClick={() => openDirectChatTarget(target)}>{message}</Button>
      )}
      {may.call && (
        <Button icon={<Phone />} onClick={() => requestCallInPanel(target)}>
          {t('callPerson')}
        </Button>
      )}
      {may.goTo && (
        <Button icon={<Footprints />} onClick={goTo}>
          {t('goToPerson')}
        </Button>
      )}
      {may.profile && (
        <Button
          icon={<UserRound />}
          onClick={() => openSheet('people', `people?member=${encodeURIComponent(actorId)}`)}
        >
          {t('viewProfile')}
        </Button>
      )}
    </div>
  );
}
