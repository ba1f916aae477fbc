/*
 * Draws one toggle for each key of a label map, in the map's order, and reports a flip as a change
 * holding just that key.
 */
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { type OfficeAdminTextKey, useOfficeAdminText } from '#entry/visitors/office-admin-texts.ts';

interface SwitchesProps<Name extends string> {
  labels: Record<Name, OfficeAdminTextKey>;
  /**
   * NoInfer leaves labels alone to decide the names, so values may carry further fields without
   * widening the set.
   */
  values: Record<NoInfer<Name>, boolean>;
  change(changes: Partial<Record<NoInfer<Name>, boolean>>): void;
}

export function Switches<Name extends string>({ labels, values, change }: SwitchesProps<Name>) {
  const { t } = useOfficeAdminText();
  return (
    <div className="vs-group">
      {(Object.keys(labels) as Name[]).map((name) => (
        <Toggle
          key={name}
          label={t(labels[name])}
          checked={values[name]}
          onChange={(isOn) => change({ [name]: isOn } as Record<Name, boolean>)}
        />
      ))}
    </div>
  );
}
