/*
 * Offers a row of fixed swatches and a free colour input, and reports either choice through the
 * same callback. It keeps no state: the caller's value decides which swatch is pressed or whether
 * the custom entry is active.
 */
import { Pipette } from 'lucide-react';

export const HAIR_SWATCHES = [
  '#1b1410',
  '#3a2618',
  '#6b4423',
  '#a06a3a',
  '#c9a066',
  '#e6d3a8',
  '#8a8a8a',
  '#d9d9d9',
];

export const CLOTHING_SWATCHES = [
  '#1f2330',
  '#3b4358',
  '#6469ff',
  '#22b8d9',
  '#20bd8b',
  '#efb44b',
  '#ef9637',
  '#e85880',
  '#8b5cf6',
  '#f4f5fc',
  '#a68f6d',
  '#5a4634',
];

interface ColorPickerProps {
  title: string;
  colors: readonly string[];
  value: string | undefined;
  /** Where the custom colour starts while nothing is picked. */
  fallback: string;
  customLabel: string;
  /**
   * The group is passed for the custom input alone, whose change handler fires repeatedly while
   * the colour is dragged; a click on a swatch is a step of its own.
   */
  onPick(colour: string, group?: string): void;
}

export function ColorPicker(picker: ColorPickerProps) {
  const { title, colors, value, fallback, customLabel, onPick } = picker;
  // An exact text match. The browser's colour input gives lowercase hex, so picking #1b1410 there
  // presses that hair swatch instead of marking a custom colour.
  const isCustom = value ? !colors.includes(value) : false;
  return (
    <section aria-label={title}>
      <h4>{title}</h4>
      <div className="cc-swatches">
        {colors.map((colour) => (
          <button
            key={colour}
            type="button"
            className="cc-swatch"
            style={{ background: colour }}
            title={colour}
            aria-label={colour}
            aria-pressed={colour === value}
            onClick={() => onPick(colour)}
          />
        ))}
        <label className="cc-custom-colour" data-active={isCustom}>
          {isCustom ? <span className="cc-swatch" style={{ background: value }} /> : <Pipette />}
          {customLabel}
          <input
            type="color"
            value={value ?? fallback}
            onChange={({ target }) => onPick(target.value, `custom-color:${title}`)}
          />
        </label>
      </div>
    </section>
  );
}
