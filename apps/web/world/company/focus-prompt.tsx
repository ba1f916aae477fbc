/*
 * Shows one prompt for what the person faces, taken from the focus anchor. A door leads to the
 * meetings sheet of its room; an object gets the use that the key E has, and a seat at a desk also
 * a way to work. Pressing an object's prompt goes through the engine, while a door's prompt and
 * the work button open a sheet directly.
 */
import { Armchair, ArrowUpDown, Briefcase, Hand, Monitor, Video } from 'lucide-react';
import { PromptBubble } from '#core/kit/overlay/bubbles.tsx';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import type { WorldEntity } from '#rules/office/world-document.ts';
import { useHudText } from '#world/page/hud/hud-texts.ts';
import { entityLabel, joinParts, portalLabel, roomName } from '#world/page/labels.ts';
import { hasArea, openSheet } from '#world/page/navigation/destinations.ts';
import { isMeetingRoom, useEntity, useRoom } from '#world/page/office-lookups.ts';
import { isDoorFocus, type WorldAnchors, worldAnchorStore } from '#world/state/anchor-store.ts';
import { useWorldClient, useWorldSession } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

type Focus = NonNullable<WorldAnchors['focus']>;

/**
 * Matched against the asset's name in any case: 'Executive Chair' fits, 'Lounge chair' does not.
 */
const DESK_CHAIR = /(task|executive|desk|office) chair/i;

/** The first that an object offers is what the key E does with it. */
const USES = [
  { interaction: 'sit', text: 'sitDown', Icon: Armchair },
  { interaction: 'screen', text: 'useObject', Icon: Monitor },
  { interaction: 'portal', text: 'goThere', Icon: ArrowUpDown },
] as const;
/**
 * For objects that offer none of the uses above, so the prompt still has a text and an icon.
 */
const OTHER_USE = { text: 'useObject', Icon: Hand } as const;

/** Above the door or object that the person faces. */
export function FocusPrompt() {
  const focus = worldAnchorStore((anchors) => anchors.focus);
  const hasBubble = worldAnchorStore(
    ({ aiBubble, openSessionId }) => !!(aiBubble || openSessionId),
  );
  const isSeated = worldUiStore(({ location }) => location.seated);
  // Hidden while seated and while a bubble of an agent or a person is open, so that the two do not
  // compete.
  if (!focus || isSeated || hasBubble) return null;
  const Prompt = isDoorFocus(focus.id) ? DoorPrompt : ObjectPrompt;
  // The key mounts a fresh prompt for each new target, so nothing carries over from the last one.
  return <Prompt key={focus.id} focus={focus} />;
}

function DoorPrompt({ focus }: { focus: Focus }) {
  const { t, language } = useHudText();
  const session = useWorldSession();
  const room = useRoom(focus.roomId);
  // The company has no such room, and nobody could come.
  const isInOwnLayout = worldUiStore(({ stay }) => stay?.in === 'own-layout');
  // The room may be missing from the office or be of another kind, and the session may lack the
  // meetings area; in each case the door stays without a prompt.
  if (isInOwnLayout || !hasArea(session, 'meetings') || !room || !isMeetingRoom(room)) return null;
  return (
    <PromptBubble
      x={focus.x}
      y={focus.y}
      label={roomName(room, language)}
      text={t('meetHere')}
      icon={<Video />}
      onPress={() => openSheet('meetings', room.id)}
    />
  );
}

function ObjectPrompt({ focus }: { focus: Focus }) {
  const { t, language } = useHudText();
  const engine = useWorldClient();
  const session = useWorldSession();
  const entity = useEntity(focus.id);
  // What the object stands at, if anything; needed to recognize a chair at a desk.
  const parent = useEntity(entity?.parentId);
  const world = worldUiStore((ui) => ui.world);
  // People run by the office are entities too, but they get a plate with their name instead of a
  // prompt.
  if (!entity || entity.actor?.kind === 'npc') return null;

  // The order of USES decides, not that of the entity: one with the interactions 'portal' and
  // 'sit' gets sitDown.
  const { text, Icon } =
    USES.find(({ interaction }) => entity.interactions.includes(interaction)) ?? OTHER_USE;
  const isPortal = text === 'goThere';
  // A portal is labelled with the help of the world document, since its label depends on more than
  // the entity itself.
  const label = isPortal ? portalLabel(world, entity, language) : entityLabel(entity, language);
  const work = { label: t('deskWork'), icon: <Briefcase />, onPress: () => openSheet('work') };
  return (
    <PromptBubble
      x={focus.x}
      y={focus.y}
      label={label}
      text={isPortal ? joinParts(t(text), label) : t(text)}
      keyHint="E"
      icon={<Icon />}
      onPress={() => engine.interact()}
      extra={isDeskSeat(entity, parent) && hasArea(session, 'work') ? work : undefined}
    />
  );
}

function isDeskSeat({ interactions, assetId }: WorldEntity, parent: WorldEntity | undefined) {
  // Asked first, because a lamp on a desk has the desk as its parent too, but nobody can sit on
  // it.
  if (!interactions.includes('sit')) return false;
  // An asset unknown to the registry gives an empty name and no subcategory, so only a desk as
  // parent can still make it a desk seat.
  const { name = '', subcategory } = assetRegistry.get(assetId) ?? {};
  return parent?.entityType === 'desk' || subcategory === 'office chair' || DESK_CHAIR.test(name);
}
