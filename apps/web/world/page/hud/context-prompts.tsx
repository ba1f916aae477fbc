/*
 * Chooses the hints and action buttons that fit the person's present situation: walking, seated,
 * beside an object or inside a room. Everything is worked out on render from the stores and the
 * session, and no component here keeps state of its own. A press goes out to the engine or to the
 * navigation functions, whose effect comes back through the same stores. An open modal takes away
 * the interaction, desk and project room prompts, while the connection note and the walking hints
 * stay. The hint for meeting rooms is exported apart from the rest and depends on a preference
 * instead of on the modal.
 */
import { Briefcase, Footprints, Video } from 'lucide-react';
import type { ReactNode } from 'react';
import { usePreferences } from '#core/preferences/preferences.ts';
import type { WorldEntity } from '#rules/office/world-document.ts';
import { useHudText } from '#world/page/hud/hud-texts.ts';
import { entityLabel, joinParts, roomName } from '#world/page/labels.ts';
import { hasArea, holds, openArea, openModal } from '#world/page/navigation/destinations.ts';
import { isMeetingRoom, useCurrentRoom, useEntity } from '#world/page/office-lookups.ts';
import { Overlay } from '#world/page/overlays/overlays.tsx';
import { isDoorFocus, worldAnchorStore } from '#world/state/anchor-store.ts';
import { useMemberSession, useWorldClient, useWorldSession } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { useWorldText } from '#world/vocabulary/world-texts.ts';
import { ConnectionNote } from './connection-note.tsx';
import { WalkHint } from './walk-hint.tsx';
import '#core/kit/overlay/badge.css';
import '#core/kit/overlay/bubbles.css';

/** What can be done where the person stands, above the capsule. */
export function ContextPrompts() {
  const isWalking = worldUiStore(({ navigating }) => navigating);
  const hasModal = worldUiStore(({ modal }) => modal !== null);
  const isSeated = worldUiStore(({ location }) => location.seated);
  const isTrial = useWorldSession().mode === 'demo'; // which tells it on its own card
  return (
    <>
      <ConnectionNote />
      {isWalking ? <WalkingNote /> : !isTrial && <WalkHint />}
      {!hasModal && <InteractionPrompt isSeated={isSeated} />}
      {!hasModal && (isSeated ? <DeskWorkPrompt /> : <ProjectRoomPrompt />)}
    </>
  );
}

/**
 * The shared frame of the action prompts. The children are also the button's accessible name, so
 * an icon needs words beside it.
 */
export function HudPrompt({ onPress, children }: { onPress(): void; children: ReactNode }) {
  return (
    <div className="vk-prompt">
      <button type="button" onClick={onPress}>
        {children}
      </button>
    </div>
  );
}

function WalkingNote() {
  const { t } = useWorldText();
  return (
    <p className="vk-glass velkari-pill" role="status">
      <Footprints />
      {t('navigating')}
      <small>{t('stopRoute')}</small>
    </p>
  );
}

/** Stands in for the prompt above the object, where that has no place on the screen. */
function InteractionPrompt({ isSeated }: { isSeated: boolean }) {
  const { t, language } = useWorldText();
  const engine = useWorldClient();
  const isPromptedInPlace = worldAnchorStore(({ focus }) => focus !== null);
  const id = worldUiStore(({ interactionId }) => interactionId);
  const target = useEntity(id);
  const isDoor = id !== null && isDoorFocus(id);
  // A seated person can always stand up, so no target is needed then. A door counts by its id
  // alone, even where the lookup finds no entity for it.
  const isUsable = isSeated || isDoor || target !== undefined;
  if (isPromptedInPlace || !isUsable) return null;

  // Sitting outranks this value in the label: a seated person reads "stand" even if the target
  // offers other actions. The press is the same engine.interact() in every case.
  const standingAction = isDoor ? 'openDoor' : actionOn(target);
  return (
    <HudPrompt onPress={() => engine.interact()}>
      <kbd className="vk-kbd vk-prompt-key">E</kbd>
      {t(isSeated ? 'stand' : standingAction)}
      {target && <small dir="auto">{entityLabel(target, language)}</small>}
    </HudPrompt>
  );
}

function actionOn(target: WorldEntity | undefined) {
  // The order is the priority, because find walks this list and not the entity's own. Interactions
  // of ['screen', 'sit'] therefore give 'sit'. No match, or no target, gives 'interact'.
  const worded = ['sit', 'profile', 'screen'] as const;
  return worded.find((action) => target?.interactions.includes(action)) ?? 'interact';
}

function DeskWorkPrompt() {
  const { t } = useHudText();
  if (!hasArea(useWorldSession(), 'work')) return null;
  return (
    <HudPrompt onPress={() => openArea('work')}>
      <Briefcase />
      {t('deskWork')}
    </HudPrompt>
  );
}

function ProjectRoomPrompt() {
  const session = useMemberSession();
  const roomId = useCurrentRoom()?.id;
  // Without a member session there is no organisation to pass on, and in a corridor there is no
  // room id, so both end here before the permission is looked at.
  if (!session || !roomId || !holds(session, 'projects.read')) return null;
  const { worldId, member } = session;
  const onOpen = () => openModal('project-room', roomId);
  return (
    <Overlay
      name="projectRoomPrompt"
      props={{ organizationId: member.organizationId, worldId, roomId, onOpen }}
    />
  );
}

export function MeetingRoomHint() {
  const { t, language } = useHudText();
  const isWanted = usePreferences(({ hud }) => hud.meetingHints);
  const session = useMemberSession();
  const room = useCurrentRoom();
  // The hooks all stand above this return, so that their order is the same on each render,
  // whichever condition fails.
  if (!isWanted || !session || !room || !isMeetingRoom(room)) {
    return null;
  }
  return (
    <button
      type="button"
      className="vk-glass velkari-pill velkari-room-hint"
      onClick={() => openArea('meetings')}
    >
      <Video />
      <span>
        <bdi>{roomName(room, language)}</bdi>
        <small>{joinParts(t('seatCount', { n: room.capacity }), t('meetHere'))}</small>
      </span>
    </button>
  );
}
