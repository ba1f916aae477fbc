/*
 * Edits a wall in a typed copy, which the engine gets as a whole. The groups below are given the
 * copy and not the stored wall, so each edit builds on those typed before it. A wall has only a
 * start and an end; its axis and length are worked out from these two points for display, and an
 * edit of either is turned back into points.
 */
import { Trash2 } from 'lucide-react';
import { IconButton, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { CollapsibleGroup } from '#core/kit/overlay/collapsible-group.tsx';
import { wallLength } from '#rules/office/geometry/footprint.ts';
import type { WorldWall } from '#rules/office/world-document.ts';
import {
  ChoiceField,
  ColourField,
  DecimalField,
  NameField,
} from '#world/builder/controls/fields.tsx';
import { useTypedFields } from '#world/builder/controls/use-typed-fields.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { useBuilderText } from '#world/vocabulary/builder-texts.ts';
import { WallMaterialField } from './material-fields.tsx';
import { axisOf, drawnAlong, startingAt, withLength } from './wall-rules.ts';

interface PartProps {
  wall: WorldWall;
  onChange(fields: Partial<WorldWall>): void;
}

export function WallInspector({ wall }: { wall: WorldWall }) {
  const { b } = useBuilderText();
  const engine = useWorldClient();
  // The typed wall goes to the engine complete, with its points and doors, whichever fields were
  // touched.
  const [copy, setCopy, form] = useTypedFields(wall, (typed) => engine.updateWall(wall.id, typed));
  // A shallow merge, so points have to arrive complete. The functions that change the line return
  // the start and the end together, which keeps the two in step.
  const change = (fields: Partial<WorldWall>) => setCopy({ ...copy, ...fields });

  return (
    <form className="builder-form" {...form}>
      <NameField label={b('name')} value={copy.name} onChange={(name) => change({ name })} />
      <CollapsibleGroup title={b('material')}>
        <div className="builder-row">
          <WallMaterialField value={copy.material} onChange={(material) => change({ material })} />
          <ColourField value={copy.color} onChange={(color) => change({ color })} />
        </div>
      </CollapsibleGroup>
      <Dimensions wall={copy} onChange={change} />
      {copy.doors.length > 0 && <Doors wall={copy} onChange={change} />}
      <PrimaryButton type="submit" block>
        {b('apply')}
      </PrimaryButton>
    </form>
  );
}

function Dimensions({ wall, onChange }: PartProps) {
  const { b } = useBuilderText();
  // Also used to keep the length when the axis changes: a wall from x 1, z 2 to x 5, z 2 is 4
  // long, and turned to the z axis it runs from x 1, z 2 to x 1, z 6. As the length has no sign, a
  // wall that ran against its axis runs along the new one.
  const length = wallLength(wall);
  // The minimums are left to the fields. The length handler itself holds back only what is not
  // above zero, so 0.3 would still reach the copy if the field reported it. Moving the start takes
  // the end along, so neither length nor direction changes. The row for the start is always laid
  // out from left to right, which keeps X before Z in Arabic too.
  return (
    <CollapsibleGroup title={b('dimensions')}>
      <div className="builder-row">
        <DecimalField
          label={b('height')}
          value={wall.height}
          min={2.3}
          onChange={(height) => onChange({ height })}
        />
        <DecimalField
          label={b('thickness')}
          value={wall.thickness}
          min={0.08}
          step={0.01}
          onChange={(thickness) => onChange({ thickness })}
        />
      </div>
      <div className="builder-row">
        <ChoiceField
          label={b('axis')}
          value={axisOf(wall)}
          options={[
            { value: 'x', label: b('axis.x') },
            { value: 'z', label: b('axis.z') },
          ]}
          onChange={(axis) => onChange(drawnAlong(wall, axis, length))}
        />
        <DecimalField
          label={b('length')}
          value={length}
          min={0.5}
          step={0.5}
          // Without a length it would forget its direction, on the way from "0" to "0.8".
          onChange={(typed) => typed > 0 && onChange(withLength(wall, typed))}
        />
      </div>
      <div className="builder-row" dir="ltr">
        {(['x', 'z'] as const).map((axis) => (
          <DecimalField
            key={axis}
            label={`${b('start')} ${axis.toUpperCase()}`}
            value={wall.start[axis]}
            onChange={(place) => onChange(startingAt(wall, axis, place))}
          />
        ))}
      </div>
    </CollapsibleGroup>
  );
}

/**
 * Removing a door changes only the typed copy, so the wall itself keeps it until the form is
 * written. The door is found by identity and not by id, which works because the list and the
 * button use the same objects. With the last door gone, the inspector leaves out the whole group.
 */
function Doors({ wall: { doors }, onChange }: PartProps) {
  const { b } = useBuilderText();
  return (
    <CollapsibleGroup title={b('door')} open={false}>
      {doors.map((door) => (
        <div key={door.id} className="builder-door">
          {b('door')} · {door.width} {b('metre')}
          <IconButton
            size="sm"
            label={b('remove')}
            icon={<Trash2 />}
            onClick={() => onChange({ doors: doors.filter((other) => other !== door) })}
          />
        </div>
      ))}
    </CollapsibleGroup>
  );
}
