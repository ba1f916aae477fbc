/*
 * Offers time zones in a select, with the underscores of their names shown as spaces, while the
 * exact name is what goes to `onChange`. The list is worked out again only when `value` changes.
 */
import { useMemo } from 'react';
import { supportedTimeZones } from '#contracts/time-zones.ts';
import { SelectOptions } from '#core/kit/overlay/select-options.tsx';
import '#core/kit/overlay/fields.css';

interface TimezoneSelectProps {
  value: string;
  onChange(zone: string): void;
  label: string;
  disabled?: boolean;
}

export function TimezoneSelect({ value, onChange, label, disabled }: TimezoneSelectProps) {
  const options = useMemo(
    () => zonesOffered(value).map((zone) => ({ value: zone, label: zone.replaceAll('_', ' ') })),
    [value],
  );
  return (
    <select
      className="app-select"
      dir="ltr"
      aria-label={label}
      value={value}
      disabled={disabled}
      onChange={(event) => onChange(event.target.value)}
    >
      <SelectOptions options={options} />
    </select>
  );
}

/** Platforms differ in the names they list, so a stored zone may be missing among them. */
function zonesOffered(current: string): string[] {
  const zones = 'supportedValuesOf' in Intl ? supportedTimeZones() : ['UTC'];
  // Without an option of its own, the current zone could not be shown as selected, so it is put in
  // front.
  return zones.includes(current) ? zones : [current, ...zones];
}
