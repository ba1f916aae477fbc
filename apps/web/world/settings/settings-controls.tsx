/*
 * Holds the building blocks that the settings sections share: a titled group, a slider, a colour
 * field, and two controls bound directly to a preference. The bound ones take the name of a field,
 * read its value from the preference store and write changes back there at once. Their types admit
 * only fields whose value fits the control.
 */
import { type ReactNode, useId } from 'react';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { type Preferences, usePreferences } from '#core/preferences/preferences.ts';
import { useWorldText, type WorldTextKey } from '#world/vocabulary/world-texts.ts';
import './settings-controls.css';

interface GroupProps {
  title: string;
  lead?: string;
  children: ReactNode;
}

export function SettingsGroup({ title, lead, children }: GroupProps) {
  return (
    <div className="velkari-settings-group">
      <div>
        <h4>{title}</h4>
        {lead && <p className="vk-note">{lead}</p>}
      </div>
      {children}
    </div>
  );
}

interface RangeProps {
  label: string;
  value: number;
  min: number;
  max: number;
  step?: number;
  hint?: string;
  onChange(value: number): void;
  format?(value: number): string;
}

/**
 * Turns a factor into a whole percentage: 0.5 becomes "50%" and 1.25 becomes "125%".
 */
const asPercent = (value: number) => `${Math.round(value * 100)}%`;

/**
 * What remains in `range` is `value`, `min` and `max`, which go straight onto the input. Without a
 * `step` the slider moves by 0.05, or 5% in the default format.
 */
function SettingsRange({
  label,
  hint,
  onChange,
  step = 0.05,
  format = asPercent,
  ...range
}: RangeProps) {
  const hintId = useId();
  // Used twice, as the visible text and as `aria-valuetext`, so that a screen reader says "150%"
  // and not the raw 1.5.
  const shown = format(range.value);
  return (
    <label className="velkari-range">
      <span>{label}</span>
      <bdi dir="ltr">{shown}</bdi>
      <input
        type="range"
        {...range}
        step={step}
        aria-label={label}
        aria-valuetext={shown}
        aria-describedby={hint && hintId}
        onChange={(event) => onChange(event.target.valueAsNumber)}
      />
      {hint && (
        <small id={hintId} className="vk-note">
          {hint}
        </small>
      )}
    </label>
  );
}

interface ColourProps {
  label: string;
  /**
   * The native colour input takes the form `#rrggbb`; it would replace a colour name with black.
   */
  value: string;
  showsCode?: boolean;
  onChange(colour: string): void;
}

export function ColourField({ label, value, showsCode, onChange }: ColourProps) {
  return (
    <label className="velkari-colour">
      <span>{label}</span>
      {showsCode && <code dir="ltr">{value}</code>}
      <input type="color" value={value} onChange={(event) => onChange(event.target.value)} />
    </label>
  );
}

/**
 * Maps each preference to its own name if its type fits `Value` and to never otherwise, then takes
 * the union. `FieldOf<boolean>` thus contains 'shadows' but not 'zoomSpeed'.
 */
type FieldOf<Value> = {
  [Key in keyof Preferences]: Preferences[Key] extends Value ? Key : never;
}[keyof Preferences];

interface PreferenceProps<Value> {
  field: FieldOf<Value>;
  label: WorldTextKey;
  hint?: WorldTextKey;
}

/**
 * The selector subscribes to this one field. The write goes through `getState`, which needs no
 * subscription.
 */
export function PreferenceToggle({ field, label, hint }: PreferenceProps<boolean>) {
  const { t } = useWorldText();
  return (
    <Toggle
      label={<span>{t(label)}</span>}
      hint={hint && t(hint)}
      checked={usePreferences((preferences) => preferences[field])}
      onChange={(isOn) => usePreferences.getState().setSetting(field, isOn)}
    />
  );
}

/**
 * `limits` carries `step` only if the caller gave one; otherwise the default of `SettingsRange`
 * applies.
 */
export function PreferenceRange({
  field,
  label,
  hint,
  ...limits
}: PreferenceProps<number> & Pick<RangeProps, 'min' | 'max' | 'step'>) {
  const { t } = useWorldText();
  return (
    <SettingsRange
      {...limits}
      label={t(label)}
      hint={hint && t(hint)}
      value={usePreferences((preferences) => preferences[field])}
      onChange={(value) => usePreferences.getState().setSetting(field, value)}
    />
  );
}
