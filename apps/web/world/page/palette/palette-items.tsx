/*
 * Collects the palette's rows from five builders that all read the same `PaletteSources`. Each
 * builder filters its own kind and returns items whose `run` holds on to the engine or session it
 * needs. People, rooms, worlds and commands are matched against the query here; records are not,
 * because the query already went into `useCompanyLists`. Ids are made from a prefix and a lasting
 * id, which lets the recents find a row again in a later list.
 */
import { Briefcase, Building2, Coffee, FileText, Globe, Users } from 'lucide-react';
import type { ReactNode } from 'react';
import type { Language } from '#contracts/language.ts';
import type { PlayerState } from '#contracts/office/live.ts';
import { OverlayAvatar } from '#core/kit/overlay/avatar.tsx';
import { useLiveStore } from '#core/live/live-store.ts';
import { ENTITY_SINGULAR } from '#core/texts/record-kinds.ts';
import { fuzzyMatch } from '#rules/office/catalogue/fuzzy-match.ts';
import type { WorldDocument, WorldRoom } from '#rules/office/world-document.ts';
import { ENTITY_ROUTES, recordPath } from '#rules/records/record-paths.ts';
import type { TextValues } from '#rules/texts/text-table.ts';
import type { WorldEngine } from '#world/engine/world-engine.ts';
import type { HudTextKey } from '#world/page/hud/hud-texts.ts';
import { floorNameIn, roomName } from '#world/page/labels.ts';
import { closeModal, holds, leaveAllModals } from '#world/page/navigation/destinations.ts';
import { openWorldPath } from '#world/page/navigation/open-world-path.ts';
import type { WorldSession } from '#world/state/world-contexts.ts';
import { commandItems } from './palette-commands.tsx';
import type { PaletteItem } from './palette-list.ts';
import type { CompanyLists } from './use-company-lists.ts';

/**
 * `CompanyLists` adds the records and worlds; the rest comes from the stores and hooks read in
 * `useItems`.
 */
export interface PaletteSources extends CompanyLists {
  /** Trimmed. Everything matches an empty one. */
  query: string;
  session: WorldSession;
  engine: WorldEngine;
  /**
   * While this is null there are no room rows, and the way back to the entrance does nothing.
   */
  world: WorldDocument | null;
  players: readonly PlayerState[];
  /** Undefined for whoever shares their name with nobody. */
  markOf(player: PlayerState): string | undefined;
  language: Language;
  t(key: HudTextKey, values?: TextValues): string;
}

const ROOM_ICONS: Partial<Record<WorldRoom['type'], ReactNode>> = {
  meeting: <Users />,
  social: <Coffee />,
  executive: <Briefcase />,
};

/** In the order of the sections. */
export function findItems(sources: PaletteSources): PaletteItem[] {
  // The arrow keys step through this flat list, while the results are drawn in groups. If the two
  // orders differed, the choice would jump between sections.
  return [peopleItems, recordItems, roomItems, worldItems, commandItems].flatMap((itemsOf) =>
    itemsOf(sources),
  );
}

function peopleItems({ query, players, markOf, engine, t }: PaletteSources): PaletteItem[] {
  // Somebody who is here on two devices is one person.
  const people = new Map(players.map((player) => [player.actorId, player]));
  // For a repeated `actorId` the map keeps the last player but the place of the first: sessions
  // A1, B1, A2 give A2, then B1.
  return [...people.values()]
    .filter(({ name }) => fuzzyMatch(query, name))
    .map((player) => ({ ...player, mark: markOf(player) }))
    .map(({ sessionId, actorId, actorType, name, status, mark }) => ({
      id: `person:${actorId}`,
      section: 'people',
      icon: <OverlayAvatar name={name} status={status} seed={actorId} />,
      title: name,
      subtitle: mark ?? t(actorType === 'guest' ? 'guestLabel' : 'memberLabel'),
      action: t('goToPerson'),
      run() {
        // Read at the press, not when the row was made, since the person may have walked on or
        // left. If that session is gone, only the modals close.
        const now = useLiveStore.getState().players[sessionId];
        if (now) engine.goTo(now.position, now.floorId);
        leaveAllModals();
      },
    }));
}

function recordItems({ records, session, t }: PaletteSources): PaletteItem[] {
  // Only types with a route of their own pass, so `recordPath` is never asked for one without.
  // Tickets also need the right to read support.
  return records
    .filter(({ entity_type }) => Object.hasOwn(ENTITY_ROUTES, entity_type))
    .filter(({ entity_type }) => entity_type !== 'tickets' || holds(session, 'support.read'))
    .map(({ id, name, entity_type: type, note }) => {
      // The line below the name falls back from the note to the translated kind, then to the raw
      // type. Empty notes and names count as missing.
      const kind = ENTITY_SINGULAR[type];
      return {
        id: `record:${id}`,
        section: 'records',
        icon: <FileText />,
        title: name || '—',
        subtitle: note || (kind ? t(kind) : type),
        action: t('cmdRun'),
        run: () => openWorldPath(recordPath(type, id)),
      };
    });
}

function roomItems({ query, world, engine, language, t }: PaletteSources): PaletteItem[] {
  if (!world) return [];
  // Both names and the type are matched as one string, so "meeting" also finds a meeting room that
  // is named differently.
  return world.rooms
    .filter(({ name, nameAr, type }) => fuzzyMatch(query, `${name} ${nameAr} ${type}`))
    .map((room) => ({
      id: `room:${room.id}`,
      section: 'rooms',
      icon: ROOM_ICONS[room.type] ?? <Building2 />,
      title: roomName(room, language),
      subtitle: (
        <>
          <bdi>{floorNameIn(world, room.floorId, language)}</bdi>
          {` · ${t('seatCount', { n: room.capacity })}`}
        </>
      ),
      action: t('goThere'),
      run() {
        if (engine.live.attached) engine.navigateToRoom(room.id);
        else engine.teleportToRoom(room.id);
        // On the way nothing is open any more; after a refusal the sheet is still there.
        closeModal();
      },
    }));
}

function worldItems({ query, worlds, session, t }: PaletteSources): PaletteItem[] {
  // Only a member session can switch offices. The check also narrows the type, which gives access
  // to `worldId` and `openWorld` below.
  if (session.mode !== 'member') return [];
  // The office already open is left out.
  return worlds
    .filter(({ id, name }) => id !== session.worldId && fuzzyMatch(query, name))
    .map(({ id, name }) => ({
      id: `world:${id}`,
      section: 'worlds',
      icon: <Globe />,
      title: name,
      action: t('openWorld'),
      run: () => session.openWorld(id),
    }));
}
