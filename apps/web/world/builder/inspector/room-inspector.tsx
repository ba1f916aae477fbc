/*
 * Edits rooms in two situations with the same basic fields. For an existing room the changes
 * gather in a typed copy, which is then written to the engine. For a room still to be drawn each
 * change goes straight into the tool store. The basic fields know nothing of this difference: they
 * report a partial change, and the component around them merges it.
 */
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayField } from '#core/kit/overlay/fields.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { MIN_ROOM_SIZE_M } from '#rules/office/editing/room-edits.ts';
import type { RoomOptions } from '#rules/office/space/room-layout.ts';
import type { WorldRoom } from '#rules/office/world-document.ts';
import {
  ChoiceField,
  ColourField,
  DecimalField,
  NameField,
} from '#world/builder/controls/fields.tsx';
import { useTypedFields } from '#world/builder/controls/use-typed-fields.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import { floorMaterialOf } from '#world/scene/office/structure/rooms.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import {
  builderOptionLabel,
  ROOM_TYPE_CHOICES,
  useBuilderText,
} from '#world/vocabulary/builder-texts.ts';
import { FloorMaterialField, WallMaterialField } from './material-fields.tsx';

/**
 * The fields that an existing room and the options for the next one have in common, so that one
 * component can show either.
 */
type Basics = Pick<WorldRoom, 'name' | 'nameAr' | 'type' | 'capacity'>;

export function RoomInspector({ room }: { room: WorldRoom }) {
  const { b } = useBuilderText();
  const engine = useWorldClient();
  // The function write is declared further down; as a function declaration it is hoisted and can
  // be passed here already.
  const [copy, setCopy, form] = useTypedFields(room, write);
  // The merge is shallow. Whoever changes something nested must pass the whole object, as the
  // width and depth fields do with the bounds and changeLook does with the metadata; otherwise its
  // other entries would be lost.
  const change = (fields: Partial<WorldRoom>) => setCopy({ ...copy, ...fields });
  const changeLook = (look: object) => change({ metadata: { ...copy.metadata, ...look } });

  // The entry is taken out and not sent in either case. The comparison is with the stored room and
  // not with the copy: for a room of 4 by 3 metres, typing a width of 5 sends the bounds, while
  // typing a new name sends the other fields without them. Only the two sides are compared, since
  // they are all this form can change of the bounds.
  function write({ bounds, entry: _movesWithBounds, ...fields }: WorldRoom) {
    // Bounds only when they differ: with them the engine moves and checks all that is inside.
    const isResized = bounds.width !== room.bounds.width || bounds.depth !== room.bounds.depth;
    engine.updateRoom(room.id, isResized ? { ...fields, bounds } : fields);
  }

  // The sign over an enclosed room counts as shown unless the metadata says false, so a room that
  // does not mention it has the toggle on.
  return (
    <form className="builder-form" {...form}>
      <BasicFields room={copy} onChange={change} />
      <div className="builder-row">
        <FloorMaterialField
          value={floorMaterialOf(copy)}
          onChange={(floorMaterial) => changeLook({ floorMaterial })}
        />
        <ColourField value={copy.accent} onChange={(accent) => change({ accent })} />
      </div>
      <div className="builder-row">
        {(['width', 'depth'] as const).map((side) => (
          <DecimalField
            key={side}
            label={b(side)}
            value={copy.bounds[side]}
            min={MIN_ROOM_SIZE_M}
            onChange={(metres) => change({ bounds: { ...copy.bounds, [side]: metres } })}
          />
        ))}
      </div>
      {copy.enclosed && (
        <Toggle
          label={b('nameSign')}
          checked={copy.metadata.nameSign !== false}
          onChange={(nameSign) => changeLook({ nameSign })}
        />
      )}
      <PrimaryButton type="submit" block>
        {b('apply')}
      </PrimaryButton>
    </form>
  );
}

/** What the next room that is drawn will be like. */
export function RoomToolOptions() {
  const { b } = useBuilderText();
  const options = builderToolStore(({ roomOptions }) => roomOptions);
  // The Arabic name the store starts with. As long as the options still hold it, nobody has typed
  // another one.
  const { nameAr } = builderToolStore.getInitialState().roomOptions;
  function change(fields: Partial<RoomOptions>): void {
    // A room with a name of its own is no "Meeting Room" in Arabic either: there it is shown by that name.
    const isRenamed = fields.name !== undefined && options.nameAr === nameAr;
    // The order of the spreads matters: the Arabic name is cleared first, so a value for it in the
    // change itself would still win. Typing "Studio" as the name clears an untouched Arabic name
    // but keeps one that was typed before. A change of capacity alone leaves both names as they
    // are.
    builderToolStore.setState({
      roomOptions: { ...options, ...(isRenamed && { nameAr: '' }), ...fields },
    });
  }
  return (
    <div className="builder-form">
      <p className="vk-lead">{b('nextRoom')}</p>
      <BasicFields room={options} onChange={change} />
      <div className="builder-row">
        <WallMaterialField value={options.material} onChange={(material) => change({ material })} />
        <ColourField value={options.color} onChange={(color) => change({ color })} />
      </div>
    </div>
  );
}

/**
 * Each field reports its own key and no other. The options for the next room depend on this: they
 * take the presence of a name in the change as the sign that the room was renamed.
 */
function BasicFields(props: { room: Basics; onChange(fields: Partial<Basics>): void }) {
  const { room, onChange } = props;
  const { b } = useBuilderText();
  // Templates have further types, which must not be lost by editing something else.
  const types = [...new Set([...ROOM_TYPE_CHOICES, room.type])];
  return (
    <>
      <NameField label={b('name')} value={room.name} onChange={(name) => onChange({ name })} />
      <NameField
        label={b('nameInArabic')}
        value={room.nameAr}
        onChange={(nameAr) => onChange({ nameAr })}
      />
      <div className="builder-row">
        <ChoiceField
          label={b('roomType')}
          value={room.type}
          options={types.map((value) => ({
            value,
            label: builderOptionLabel(b, 'roomType', value),
          }))}
          onChange={(type) => onChange({ type })}
        />
        <OverlayField label={b('capacity')}>
          <NumberInput
            required
            min={1}
            value={room.capacity}
            onChange={(capacity) => onChange({ capacity })}
          />
        </OverlayField>
      </div>
    </>
  );
}
