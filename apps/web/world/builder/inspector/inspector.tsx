/*
 * Shows the builder's side panel for whatever is selected, with the next room's options or a list
 * of rooms as fallbacks. The tool store holds the selection just as a kind and an id; the object
 * itself is looked up in the current world on each render, so the panel follows a change of either
 * store. The object then goes to the inspector for its kind. The room list leads back to the
 * start: a choice there is handed to the engine as a selection.
 */
import { X } from 'lucide-react';
import { useId } from 'react';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { rescueFocus } from '#core/kit/layers/use-focus-rescue.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { OverlaySelect } from '#core/kit/overlay/fields.tsx';
import { findById } from '#rules/office/editing/entities.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import { roomName } from '#world/page/labels.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { useBuilderText } from '#world/vocabulary/builder-texts.ts';
import { EntityInspector } from './entity-inspector.tsx';
import { RoomInspector, RoomToolOptions } from './room-inspector.tsx';
import { WallInspector } from './wall-inspector.tsx';
import './inspector.css';

interface InspectorProps {
  isShown: boolean;
  /** Where it is a drawer. */
  onClose: (() => void) | undefined;
}

export function Inspector({ isShown, onClose }: InspectorProps) {
  const { b } = useBuilderText();
  const titleId = useId();
  // Escape is claimed just while the panel is shown and has an onClose. A panel that is no drawer
  // has nothing to close.
  useEscape(() => onClose?.(), 'panel', isShown && onClose !== undefined);
  return (
    <section
      ref={rescueFocus}
      className="vk-glass builder-inspector"
      aria-labelledby={titleId}
      hidden={!isShown}
    >
      <div className="builder-inspector-head">
        <h2 id={titleId}>{b('inspector')}</h2>
        {onClose && <IconButton label={b('dismiss')} icon={<X />} onClick={onClose} />}
      </div>
      <div className="builder-scroll">
        <Details />
      </div>
    </section>
  );
}

function Details() {
  const world = worldUiStore((ui) => ui.world);
  const selection = builderToolStore((tools) => tools.selection);
  const drawsRooms = builderToolStore(({ tool }) => tool === 'room');

  if (world && selection) {
    const { kind, id } = selection;
    // Each lookup runs for its own kind only, so at most one of the three can succeed. When the id
    // is not in the world, none does, and the fallback at the end is shown.
    const entity = kind === 'entity' && findById(world.entities, id);
    const wall = kind === 'wall' && findById(world.walls, id);
    const room = kind === 'room' && findById(world.rooms, id);
    // The key makes React mount a new inspector for each object. Without it, going from one wall
    // to another would keep the state of the first, and what was typed for it could end up in the
    // second.
    if (entity) return <EntityInspector key={id} entity={entity} />;
    if (wall) return <WallInspector key={id} wall={wall} />;
    if (room) return <RoomInspector key={id} room={room} />;
  }
  // A selected object goes before the tool: the room options appear only when nothing that exists
  // is selected.
  return drawsRooms ? <RoomToolOptions /> : <NothingSelected />;
}

/** Offers the rooms, whose floor may be hard to hit between the furniture. */
function NothingSelected() {
  const { b, language } = useBuilderText();
  const engine = useWorldClient();
  const floorId = worldUiStore(({ location }) => location.floorId);
  // The default and the filter stay outside the selector, so the selector returns the stored array
  // itself instead of building a new one at each call.
  const rooms = (worldUiStore(({ world }) => world?.rooms) ?? [])
    .filter((room) => room.floorId === floorId)
    .map((room) => ({ value: room.id, label: roomName(room, language) }));
  // The select keeps no choice, as its value is a constant. Picking a room only calls the engine.
  return (
    <div className="builder-form">
      <p className="vk-lead">{b('none')}</p>
      {rooms.length > 0 && (
        <OverlaySelect<string>
          size="sm"
          label={b('rooms')}
          value=""
          options={[{ value: '', label: b('rooms'), disabled: true }, ...rooms]}
          onChange={(id) => engine.selectObject({ kind: 'room', id })}
        />
      )}
    </div>
  );
}
