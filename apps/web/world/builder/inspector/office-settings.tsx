/*
 * Edits what belongs to the office as a whole: its floor, its light and entry point, and its
 * background. Without a world nothing is rendered, so the groups can rely on having one. There is
 * no local copy and no apply button in the floor and background groups: each change goes to the
 * engine at once, and the fields show what the world in the store then says.
 */
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { CollapsibleGroup } from '#core/kit/overlay/collapsible-group.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { FLOOR_EDGES, type WorldDocument } from '#rules/office/world-document.ts';
import { BackdropPicker } from '#world/builder/backdrop-picker.tsx';
import { ChoiceField } from '#world/builder/controls/fields.tsx';
import { floorOrFirst } from '#world/engine/building/floor-or-first.ts';
import { chosenFloorMaterial } from '#world/scene/office/structure/rooms.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { useBuilderText } from '#world/vocabulary/builder-texts.ts';
import { useWorldText } from '#world/vocabulary/world-texts.ts';
import { LightingAndEntryPanel } from './lighting-and-entry-panel.tsx';
import { FloorMaterialField } from './material-fields.tsx';

export function OfficeSettings() {
  const { t } = useWorldText();
  const engine = useWorldClient();
  const world = worldUiStore((ui) => ui.world);
  if (!world) return null;
  // The metadata is not taken on trust: only a string goes to the picker as it is, and any other
  // content gives way to a default.
  const { backgroundImage } = world.metadata;

  return (
    <div className="builder-form builder-office builder-scroll">
      <FloorSettings world={world} />
      <LightingAndEntryPanel />
      <CollapsibleGroup title={t('worldBackgroundHeading')}>
        <BackdropPicker
          value={typeof backgroundImage === 'string' ? backgroundImage : ''}
          onChange={(id) => engine.updateWorldLook({ backgroundImage: id })}
        />
      </CollapsibleGroup>
    </div>
  );
}

/**
 * Each handler sends just the one field it changes. The material and the zone outlines are part of
 * the world's look, while the edge and the reset have engine calls of their own.
 */
function FloorSettings({ world }: { world: WorldDocument }) {
  const { b } = useBuilderText();
  const engine = useWorldClient();
  const floorId = worldUiStore(({ location }) => location.floorId);
  // The shape is optional. Without one the edge shows as "none" and the reset button is disabled,
  // as there is nothing to reset.
  const { shape } = floorOrFirst(world, floorId);

  // The outlines count as on only when the metadata holds exactly true, so a world that does not
  // mention them shows the toggle as off.
  return (
    <CollapsibleGroup title={b('floorTool')}>
      <div className="builder-row">
        <FloorMaterialField
          value={chosenFloorMaterial(world.metadata) ?? 'floor'}
          onChange={(floorMaterial) => engine.updateWorldLook({ floorMaterial })}
        />
        <ChoiceField
          label={b('floorEdge')}
          value={shape?.edge ?? 'none'}
          options={FLOOR_EDGES.map((value) => ({ value, label: b(`edge.${value}`) }))}
          onChange={(edge) => engine.setFloorEdge(edge)}
        />
      </div>
      <SecondaryButton disabled={!shape} onClick={() => engine.resetFloorShape()}>
        {b('floorReset')}
      </SecondaryButton>
      <Toggle
        label={b('zoneOutlines')}
        checked={world.metadata.zoneOutlines === true}
        onChange={(zoneOutlines) => engine.updateWorldLook({ zoneOutlines })}
      />
    </CollapsibleGroup>
  );
}
