/*
 * Offers the materials of walls and floors as choice fields that keep no state: the value and its
 * change handler are passed straight through. Walls have a fixed list, while a floor material may
 * be any string.
 */
import type { WallMaterial } from '#rules/office/world-document.ts';
import { ChoiceField } from '#world/builder/controls/fields.tsx';
import {
  builderOptionLabel,
  FLOOR_MATERIAL_CHOICES,
  useBuilderText,
} from '#world/vocabulary/builder-texts.ts';

interface MaterialProps<Value> {
  value: Value;
  onChange(value: Value): void;
}

export function WallMaterialField(props: MaterialProps<WallMaterial>) {
  const { b } = useBuilderText();
  const options = [
    { value: 'plaster', label: b('material.plaster') },
    { value: 'glass', label: b('material.glass') },
    { value: 'oak', label: b('material.oakSlats') },
  ] as const;
  return <ChoiceField label={b('material')} options={options} {...props} />;
}

/** A material that a template brings stays on offer while it is chosen. */
export function FloorMaterialField(props: MaterialProps<string>) {
  const { b } = useBuilderText();
  // The Set drops the current value when it is already among the usual choices, so the list grows
  // by one entry at most.
  const options = [...new Set([...FLOOR_MATERIAL_CHOICES, props.value])].map((value) => ({
    value,
    label: builderOptionLabel(b, 'floor', value),
  }));
  return <ChoiceField label={b('material')} options={options} {...props} />;
}
