import { Pipette } from 'lucide-react';

interface ColorPickerProps {
  title: string;
  colors: readonly string[];
  value: string | undefined;
  /** Where the custom colour starts while nothing is picked. */
  fallback: string;
  customLabel: string;
  onPick(colour: string, group?: string): void;
}

export function ColorPicker(picker: ColorPickerProps) {
  const { title, colors, value, fallback, customLabel, onPick } = picker;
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
