/*
 * Draws the marks that float over the 3D view, placing them by the page points in the anchor
 * store. People are joined from two sources: the anchors tell where each session is, the live
 * store who it is. Clicking a plate writes openSessionId to the anchor store, which swaps that
 * plate for a bubble and hides the focus prompt. Reactions are drawn separately, so they show with
 * either.
 */
import { useEffect } from 'react';
import { useShallow } from 'zustand/shallow';
import { voiceStore } from '#communications/media/voice/voice-store.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { presenceMark } from '#rules/office/presence.ts';
import { useHudText } from '#world/page/hud/hud-texts.ts';
import { joinParts, presenceKey } from '#world/page/labels.ts';
import { openModal } from '#world/page/navigation/destinations.ts';
import { useEntity } from '#world/page/office-lookups.ts';
import { Overlay } from '#world/page/overlays/overlays.tsx';
import { type PagePoint, worldAnchorStore } from '#world/state/anchor-store.ts';
import { nameTagText } from '#world/state/name-tags.ts';
import { useWorldSession } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { FocusPrompt } from './focus-prompt.tsx';
import { closeBubble, type Person, PersonBubble } from './person-bubble.tsx';
import { ReactionMark, type ShownReaction, useReactions } from './reactions.tsx';
import './nameplates.css';

/** What floats over the 3D view: names, reactions and the prompt of what the person faces. */
export function WorldNameplates({ reaction }: { reaction: ShownReaction | null }) {
  const { mode } = useWorldSession();
  // With the status 'busy' the plates of hosts and agents go, while people, reactions and the
  // prompt stay.
  const isFocusing = worldUiStore(({ userStatus }) => userStatus === 'busy');
  return (
    <div className="velkari-plates">
      <FocusPrompt />
      {!isFocusing && <HostPlate />}
      {!isFocusing && mode === 'member' && <Overlay name="aiAgentPlates" props={{}} />}
      <People />
      {reaction && <OwnReaction key={reaction.id} emoji={reaction.emoji} />}
    </div>
  );
}

function People() {
  const anchors = worldAnchorStore(({ players }) => players);
  const openId = worldAnchorStore(({ openSessionId }) => openSessionId);
  const reactions = useReactions();
  // True when the person whose bubble is open has no anchor any more.
  const hasLostOpen = openId !== null && !anchors.some(({ sessionId }) => sessionId === openId);

  // Returns closeBubble as the cleanup instead of calling it, so a bubble is closed when the
  // plates unmount.
  useEffect(() => closeBubble, []);
  useEffect(() => {
    // Otherwise openSessionId would keep naming somebody who is not drawn, and the focus prompt
    // would stay hidden with no bubble in sight.
    if (hasLostOpen) closeBubble();
  }, [hasLostOpen]);

  // The nearest last, so that it lies on top.
  return [...anchors]
    .reverse()
    .map(({ sessionId, ...at }) => (
      <PersonMarks
        key={sessionId}
        sessionId={sessionId}
        at={at}
        isOpen={sessionId === openId}
        reaction={reactions.get(sessionId)}
      />
    ));
}

interface PersonMarksProps {
  sessionId: string;
  at: PagePoint;
  isOpen: boolean;
  reaction: ShownReaction | undefined;
}

function PersonMarks({ sessionId, at, isOpen, reaction }: PersonMarksProps) {
  // Picks just the fields that are shown and compares them one by one. A new object is built on
  // each call, so without useShallow every update of the live store would count as a change.
  const person = useLiveStore(
    useShallow(({ players }): Person | undefined => {
      const player = players[sessionId];
      // An anchor can briefly outlast or precede the player's live record; nothing is drawn until
      // both are there.
      if (!player) return undefined;
      const { actorId, actorType, name, status } = player;
      return { sessionId, actorId, actorType, name, status };
    }),
  );
  if (!person) return null;
  return (
    <>
      {isOpen ? (
        <PersonBubble person={person} at={at} />
      ) : (
        <LiveNameplate person={person} at={at} />
      )}
      {reaction && (
        <ReactionMark key={reaction.id} at={at} name={person.name} emoji={reaction.emoji} />
      )}
    </>
  );
}

function LiveNameplate({ person, at }: { person: Person; at: PagePoint }) {
  const { t } = useHudText();
  const { sessionId, actorId, actorType, name, status } = person;
  // Speech is recorded by actorId, whereas anchors and open bubbles go by sessionId.
  const isSpeaking = voiceStore(({ speaking }) => Boolean(speaking[actorId]));
  // The guest and speaking texts go into the spoken label too, since the dot and the moving bars
  // say nothing to a screen reader.
  const guest = actorType === 'guest' ? t('guestTag') : undefined;
  const speaking = isSpeaking ? t('speakingNow') : undefined;
  return (
    <button
      type="button"
      className="velkari-plate"
      style={{ left: at.x, top: at.y }}
      aria-label={nameTagText({ name, guest, status: t(presenceKey(status)), speaking })}
      data-session={sessionId}
      data-speaking={isSpeaking || undefined}
      onClick={() => worldAnchorStore.setState({ openSessionId: sessionId })}
    >
      <i className="vk-dot" data-status={presenceMark(status)} />
      <bdi>{name}</bdi> {guest && <small>{guest}</small>}
      {isSpeaking && (
        <span className="velkari-speaking">
          <i />
          <i />
          <i />
        </span>
      )}
    </button>
  );
}

function OwnReaction({ emoji }: { emoji: string }) {
  const { t } = useHudText();
  // The person's own anchor is kept apart from those of the other players, so this reaction does
  // not pass through the list of people.
  const at = worldAnchorStore(({ player }) => player);
  return at && <ReactionMark at={at} name={t('yourReaction')} emoji={emoji} isOwn />;
}

function HostPlate() {
  const { t } = useHudText();
  const at = worldAnchorStore(({ person }) => person);
  const host = useEntity(at?.entityId);
  // The anchor may name an entity that is gone or is not an 'npc'; neither gets a plate. For a
  // host, the plate opens the profile by entity id.
  if (!at || host?.actor?.kind !== 'npc') return null;

  return (
    <button
      type="button"
      className="velkari-plate"
      style={{ left: at.x, top: at.y }}
      aria-label={joinParts(host.name, t('hostBadge'))}
      onClick={() => openModal('profile', host.id)}
    >
      <bdi>{host.name}</bdi> <small>{t('hostBadge')}</small>
    </button>
  );
}
