/*
 * Draws the lists of the side panel: people at their desks, links to next steps, and places to go.
 * Rows that lead somewhere call the world's engine, which moves the visitor; next steps open in a
 * new tab. What can be reached depends on two stores, the loaded world for rooms and desks and the
 * live state for floor and players. All lists share `PanelList` for the section and, apart from
 * the links, `Row` for the button.
 */
import { Calendar, DoorOpen, ExternalLink, MapPin, UserRound } from 'lucide-react';
import type { ComponentProps, ReactNode } from 'react';
import type { OfficeInsideView } from '#contracts/visitors/office-inside.ts';
import type { VisitScope } from '#contracts/visitors/visits.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { useVisitText } from '#entry/visits/visit-texts.ts';
import { roomName } from '#world/page/labels.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { officePeople } from './office-people.ts';
import { DESTINATION_KEYS, type EntranceKind, visitDestinations } from './panel-rules.ts';
import { findMember, type Host } from './use-host.ts';

export function OfficePeople({ office }: { office: OfficeInsideView }) {
  const { v } = useVisitText();
  const engine = useWorldClient();
  // Undefined until a world is loaded. The people are listed all the same, but those whose place
  // depends on a desk entity have a disabled row.
  const entities = worldUiStore(({ world }) => world?.entities);
  // Desk positions count within a floor, so walking there needs the visitor to be on the same one.
  const floorId = useLiveStore(({ session }) => session?.floorId);
  const people = officePeople(office, entities ?? []);
  // Nothing at all, rather than a heading above an empty list.
  if (people.length === 0) return null;
  return (
    <PanelList title={v('officePeople')}>
      {people.map(({ id, name, title, here, desk }) => (
        <Row
          key={id}
          icon={<UserRound />}
          label={name}
          note={[title, here !== undefined && v(here ? 'staffHere' : 'staffAway')]
            .filter(Boolean)
            .join(' · ')}
          disabled={!desk}
          onClick={() => desk && desk.floorId === floorId && engine.navigateToPoint(desk.position)}
        />
      ))}
    </PanelList>
  );
}

/**
 * A booking is labelled with a sentence around its name; any other action shows its label as it
 * is.
 */
export function NextSteps({ actions }: Pick<OfficeInsideView, 'actions'>) {
  const { v } = useVisitText();
  if (actions.length === 0) return null;
  return (
    <PanelList title={v('officeActions')}>
      {actions.map(({ kind, url, label }) => (
        <a
          key={url + label}
          className="visit-row"
          href={url}
          target="_blank"
          rel="noopener noreferrer"
        >
          {kind === 'booking' ? <Calendar /> : <ExternalLink />}
          <bdi>{kind === 'booking' ? v('actionBooking', { name: label }) : label}</bdi>
        </a>
      ))}
    </PanelList>
  );
}

interface DestinationsProps {
  scope: VisitScope;
  kind: EntranceKind;
  /** Null for somebody who walked in. */
  host: Host | null;
  onLeave(): void;
}

export function Destinations({ scope, kind, host, onLeave }: DestinationsProps) {
  const { v, language } = useVisitText();
  const engine = useWorldClient();
  // Undefined before the world is loaded. Until then only the host and the exit can be listed.
  const rooms = worldUiStore(({ world }) => world?.rooms);

  // Reads the live state at the click instead of subscribing to positions, which would render the
  // list again with each step of the host. If the host has gone since the last render, nothing
  // happens.
  function goToHost() {
    const player = findMember(useLiveStore.getState(), host?.userId);
    if (player) engine.goTo(player.position, player.floorId);
  }

  // The host's row can be used only while the host is in sight. The note about being away needs a
  // definite `false`: null means not known and adds none.
  return (
    <PanelList title={v('destinations')}>
      {visitDestinations(scope, rooms ?? [], kind).map((place) => {
        // The room's own name becomes the note only where it differs from the label, so a
        // reception that is called just that is not named twice.
        const [label, name] = [v(DESTINATION_KEYS[place.kind]), roomName(place.room, language)];
        return (
          <Row
            key={place.roomId}
            icon={<MapPin />}
            label={label}
            note={name !== label && name}
            onClick={() => engine.navigateToRoom(place.roomId)}
          />
        );
      })}
      {host && (
        <Row
          icon={<UserRound />}
          label={v('destHost')}
          note={host.isPresent === false && v('hostAway')}
          disabled={!host.isInSight}
          onClick={goToHost}
        />
      )}
      <Row icon={<DoorOpen />} label={v('destExit')} onClick={onLeave} />
    </PanelList>
  );
}

/**
 * The title serves twice, as the visible heading and as the name of the section for screen
 * readers.
 */
function PanelList({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="visit-panel-list" aria-label={title}>
      <h2>{title}</h2>
      {children}
    </section>
  );
}

type RowProps = ComponentProps<'button'> & {
  icon: ReactNode;
  label: string;
  /**
   * `false` is allowed so that callers can write `condition && text`.
   */
  note?: string | false;
};

/**
 * Whatever else a button takes, such as `disabled` or `onClick`, is passed on. Name and label are
 * isolated by `bdi`, as they may run in another direction than the page.
 */
function Row({ icon, label, note, ...button }: RowProps) {
  return (
    <button type="button" className="visit-row" {...button}>
      {icon}
      <span>
        <bdi>{label}</bdi>
        {note && <small className="vk-note">{note}</small>}
      </span>
    </button>
  );
}
