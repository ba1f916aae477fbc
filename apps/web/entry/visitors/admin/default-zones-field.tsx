import { useState } from 'react';
import type { VisitorAreaRecord } from '#contracts/visitors/visitor-records.ts';
import { CheckList } from '#core/kit/forms/check-list.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useVisitorsText } from '#entry/visitors/visitors-texts.ts';
import { splitIdList } from '#rules/visitors/visitors-rules.ts';

interface DefaultZonesFieldProps {
  zones: readonly VisitorAreaRecord[];
  value: readonly string[];
  onChange(zoneIds: string[]): void;
}

/** Zones that are visitor areas are ticked; any others are typed. */
export function DefaultZonesField({ zones, value, onChange }: DefaultZonesFieldProps) {
  const { v } = useVisitorsText();
  const [typed, setTyped] = useState<string | null>(null);
  const choices = new Map(
    zones
      .filter(({ areaType, enabled }) => areaType === 'zone' && enabled)
      .map(({ areaId, label }) => [areaId, label || areaId]),
  );
  const text = typed ?? value.filter((id) => !choices.has(id)).join(', ');

  function type(next: string) {
    // "hall", passed on the way to "hall-2", must not stay ticked.
    const typedBefore = splitIdList(text);
    const ticked = value.filter((id) => choices.has(id) && !typedBefore.includes(id));
    setTyped(next);
    onChange([...new Set([...ticked, ...splitIdList(next)])]);
  }

  return (
    <div className="vs-stack">
      <CheckList
        label={v('defaultZones')}
        hint={v('defaultZonesHint')}
        empty={v('noZones')}
        options={[...choices].map(([id, label]) => ({ value: id, label }))}
        value={value}
        onChange={onChange}
      />
      {(typed !== null || text !== '' || choices.size === 0) && (
        <Field label={v('zones')} hint={v('idsHint')}>
          <TextInput dir="ltr" value={text} onChange={type} />
        </Field>
      )}
    </div>
  );
}
