/*
 * Edits one piece of the office: its name, place, size, colour and a few switches. Typed values
 * are held as a copy by useTypedFields and reach the engine when that hook commits them, while
 * directions, swatches and switches go to the engine at once. The components do not change
 * `entity` themselves; they call the engine and draw what comes back as the prop. The catalogue
 * asset adds a picture, a note and the colours where it is known.
 */
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { CollapsibleGroup } from '#core/kit/overlay/collapsible-group.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import type { CatalogAsset } from '#rules/office/catalogue/asset-pack.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { isWallMounted } from '#rules/office/editing/entities.ts';
import type { Vec3, WorldEntity } from '#rules/office/world-document.ts';
import { AssetPicture } from '#world/builder/catalogue/asset-picture.tsx';
import { DirectionPicker } from '#world/builder/controls/direction-picker.tsx';
import { DecimalField, NameField } from '#world/builder/controls/fields.tsx';
import { useTypedFields } from '#world/builder/controls/use-typed-fields.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { bilingual, useBuilderText } from '#world/vocabulary/builder-texts.ts';
import { catalogCategoryLabel, footprintLabel } from '#world/vocabulary/furniture-catalogue.ts';

type OfEntity = { entity: WorldEntity };

const AXES = ['x', 'y', 'z'] as const;
/**
 * Longer ids are cut for display: of 24 characters the first 18 are shown, while a shorter id
 * appears whole.
 */
const SHOWN_ID_LENGTH = 18;
/**
 * Keyed by the variant's name in the catalogue. A name without an entry is shown unchanged in
 * Arabic as well.
 */
const VARIANT_NAMES_AR: Readonly<Record<string, string>> = {
  Oat: 'شوفاني',
  Moss: 'أخضر طحلبي',
  Clay: 'طيني',
  Ochre: 'أصفر ترابي',
  Slate: 'رمادي حجري',
};

export function EntityInspector({ entity }: OfEntity) {
  // Undefined for an asset the registry does not know. The piece can still be renamed, moved and
  // scaled; the note on its size and the swatches are left out.
  const asset = assetRegistry.get(entity.assetId);
  return (
    <div className="builder-form">
      <Identity entity={entity} asset={asset} />
      <Transform entity={entity} />
      {asset && asset.variants.length > 0 && <Swatches entity={entity} variants={asset.variants} />}
      <Advanced entity={entity} />
    </div>
  );
}

function Identity({ entity, asset }: OfEntity & { asset: CatalogAsset | undefined }) {
  const { b, ar } = useBuilderText();
  const engine = useWorldClient();
  // `rename` is a function declaration, so it can be handed over above its body. It touches
  // `setName` when it is called, by which time this line has finished.
  const [name, setName, form] = useTypedFields(entity.name, rename);

  /** A piece without a name could not be found in the scene's list. */
  function rename(typed: string) {
    // Trimming is just the test: three spaces count as no name and the field goes back to the
    // present one, while " Desk " is handed on as typed.
    if (typed.trim()) engine.updateEntity(entity.id, { name: typed });
    else setName(entity.name);
  }

  return (
    <form className="builder-identity" {...form}>
      <AssetPicture asset={asset} />
      <div className="builder-form">
        <NameField label={b('name')} value={name} onChange={setName} />
        {asset && (
          <p className="vk-note">
            {catalogCategoryLabel(asset.category, ar)} ·{' '}
            <bdi dir="ltr">{footprintLabel(asset)}</bdi>
          </p>
        )}
      </div>
    </form>
  );
}

function Transform({ entity }: OfEntity) {
  const { b } = useBuilderText();
  const engine = useWorldClient();
  const { id, transform } = entity;
  // Rotation stays out of the typed copy below. It is taken from the entity as last drawn, so
  // applying a new position sends along the direction the piece has now and not one from when
  // typing began.
  const { position, rotation, scale } = transform;
  // Position and scale share one copy because a single call sends both: after typing in either
  // group, one commit carries the two together.
  const [copy, setCopy, form] = useTypedFields({ position, scale }, (typed) =>
    engine.transformEntity(id, typed.position, rotation, typed.scale),
  );

  function turn(degrees: number) {
    // With a piece in hand, that one would turn instead.
    if (builderToolStore.getState().tool === 'place') engine.setBuildTool('select');
    // Has to follow the change of tool, so that the degrees reach the selected piece. A turn does
    // not wait for the apply button.
    engine.setSelectionDirection(degrees);
  }

  return (
    <form className="builder-form" {...form}>
      <CollapsibleGroup title={b('position')}>
        <AxisFields
          value={copy.position}
          onChange={(typed) => setCopy({ ...copy, position: typed })}
        />
      </CollapsibleGroup>
      {!isWallMounted(entity) && (
        <CollapsibleGroup title={b('rotation')}>
          <DirectionPicker value={rotation.y} onChange={turn} />
        </CollapsibleGroup>
      )}
      <CollapsibleGroup title={b('scale')} open={false}>
        <AxisFields
          value={copy.scale}
          min={0.1}
          onChange={(typed) => setCopy({ ...copy, scale: typed })}
        />
      </CollapsibleGroup>
      <PrimaryButton type="submit" block>
        {b('apply')}
      </PrimaryButton>
    </form>
  );
}

/**
 * Each field reports a whole vector with one axis replaced: typing 3 into Z of {x: 1, y: 0, z: 2}
 * gives {x: 1, y: 0, z: 3}. The row is fixed left to right, so X, Y and Z keep their order on an
 * Arabic page.
 */
function AxisFields(props: { value: Vec3; min?: number; onChange(value: Vec3): void }) {
  // `min` is 0.1 for scale, which keeps a piece from being shrunk to nothing or mirrored; position
  // sets no lower limit.
  const { value, min, onChange } = props;
  return (
    <div className="builder-row" dir="ltr">
      {AXES.map((axis) => (
        <DecimalField
          key={axis}
          label={axis.toUpperCase()}
          value={value[axis]}
          min={min}
          onChange={(number) => onChange({ ...value, [axis]: number })}
        />
      ))}
    </div>
  );
}

function Swatches({ entity, variants }: OfEntity & Pick<CatalogAsset, 'variants'>) {
  const { b, ar } = useBuilderText();
  const engine = useWorldClient();
  return (
    <CollapsibleGroup title={b('material')}>
      <div className="builder-swatches">
        {variants.map(({ id, name, color }) => {
          // In Arabic, 'Moss' is looked up in the table above; in English the catalogue's name is
          // used.
          const label = bilingual(ar, name, VARIANT_NAMES_AR[name] ?? name);
          // The spread comes first, so the piece's other properties are carried along and the two
          // new values win. Colour and variant id are set together: the id decides which swatch
          // appears pressed, and it should agree with the colour.
          const properties = { ...entity.properties, color, materialVariant: id };
          return (
            <button
              key={id}
              type="button"
              title={label}
              aria-label={label}
              aria-pressed={entity.properties.materialVariant === id}
              style={{ backgroundColor: color }}
              onClick={() => engine.updateEntity(entity.id, { properties })}
            />
          );
        })}
      </div>
    </CollapsibleGroup>
  );
}

function Advanced({ entity }: OfEntity) {
  const { b } = useBuilderText();
  const engine = useWorldClient();
  // Visibility can be switched in the studio alone; collision is offered in both.
  const isStudio = builderToolStore(({ studio }) => studio);
  return (
    <CollapsibleGroup title={b('advanced')} open={false}>
      <Toggle
        label={b('collision')}
        checked={entity.collision}
        onChange={(collision) => engine.updateEntity(entity.id, { collision })}
      />
      {isStudio && (
        <Toggle
          label={b('visible')}
          checked={entity.visible}
          onChange={(visible) => engine.updateEntity(entity.id, { visible })}
        />
      )}
      {entity.parentId && (
        <p className="vk-note">
          {b('parent')} <bdi>{entity.parentId.slice(0, SHOWN_ID_LENGTH)}</bdi>
        </p>
      )}
    </CollapsibleGroup>
  );
}
