import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { CollapsibleGroup } from '#core/kit/overlay/collapsible-group.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import type { CatalogAsset } from '#rules/office/catalogue/asset-pack.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import type { Vec3, WorldEntity } from '#rules/office/world-document.ts';
import { AssetPicture } from '#world/builder/catalogue/asset-picture.tsx';
import { DirectionPicker } from '#world/builder/controls/direction-picker.tsx';
import { DecimalField, NameField } from '#world/builder/controls/fields.tsx';
import { useLocalCopy } from '#world/builder/controls/use-local-copy.ts';
import { builderToolStore } from '#world/builder/tool-stores.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { bilingual, useBuilderText } from '#world/vocabulary/builder-texts.ts';
import { catalogCategoryLabel, footprintLabel } from '#world/vocabulary/furniture-catalogue.ts';

type OfEntity = { entity: WorldEntity };

const AXES = ['x', 'y', 'z'] as const;
const SHOWN_ID_LENGTH = 18;
const VARIANT_NAMES_AR: Readonly<Record<string, string>> = {
  Oat: 'شوفاني',
  Moss: 'أخضر طحلبي',
  Clay: 'طيني',
  Ochre: 'أصفر ترابي',
  Slate: 'رمادي حجري',
};

export function EntityInspector({ entity }: OfEntity) {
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
  const [name, setName] = useLocalCopy(entity.name);

  /** A piece without a name could not be found in the scene's list. */
  function rename() {
    if (!name.trim()) setName(entity.name);
    else if (name !== entity.name) engine.updateEntity(entity.id, { name });
  }

  return (
    <div className="builder-identity">
      <AssetPicture asset={asset} />
      <div className="builder-form">
        <NameField label={b('name')} value={name} onChange={setName} onBlur={rename} />
        {asset && (
          <p className="vk-note">
            {catalogCategoryLabel(asset.category, ar)} ·{' '}
            <bdi dir="ltr">{footprintLabel(asset)}</bdi>
          </p>
        )}
      </div>
    </div>
  );
}

function Transform({ entity: { id, transform } }: OfEntity) {
  const { b, ar } = useBuilderText();
  const engine = useWorldClient();
  const [position, setPosition] = useLocalCopy(transform.position);
  const [scale, setScale] = useLocalCopy(transform.scale);

  function turn(degrees: number) {
    // With a piece in hand, that one would turn instead.
    if (builderToolStore.getState().tool === 'place') engine.setBuildTool('select');
    engine.setSelectionDirection(degrees);
  }

  return (
    <>
      <CollapsibleGroup title={bilingual(ar, 'Position', 'الموضع')}>
        <AxisFields value={position} onChange={setPosition} />
      </CollapsibleGroup>
      <CollapsibleGroup title={bilingual(ar, 'Rotation', 'الدوران')}>
        <DirectionPicker value={transform.rotation.y} onChange={turn} />
      </CollapsibleGroup>
      <CollapsibleGroup title={bilingual(ar, 'Scale', 'الحجم')} open={false}>
        <AxisFields value={scale} min={0.1} onChange={setScale} />
      </CollapsibleGroup>
      <PrimaryButton
        block
        onClick={() => engine.transformEntity(id, position, transform.rotation, scale)}
      >
        {b('apply')}
      </PrimaryButton>
    </>
  );
}

function AxisFields(props: { value: Vec3; min?: number; onChange(value: Vec3): void }) {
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
          const label = (ar && VARIANT_NAMES_AR[name]) || name;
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
  const { b, ar } = useBuilderText();
  const engine = useWorldClient();
  const isStudio = builderToolStore(({ studio }) => studio);
  return (
    <CollapsibleGroup title={bilingual(ar, 'Advanced', 'خيارات متقدمة')} open={false}>
      <Toggle
        label={b('collision')}
        checked={entity.collision}
        onChange={(collision) => engine.updateEntity(entity.id, { collision })}
      />
      {isStudio && (
        <Toggle
          label={bilingual(ar, 'Visible to employees', 'ظاهرة للموظفين')}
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
